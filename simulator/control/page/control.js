/** Each command with its fields; the value shows what the field takes. */
const COMMANDS = {
  fill: { orderId: '', quantity: 100 },
  price: { symbol: 'NSDQ~ACME', price: 100 },
  drop: { user: 'sara', channel: 'Trade', seconds: 20 },
  stall: { user: 'sara', channel: 'Price', seconds: 40 },
  delay: { type: '1/101', times: 1, ms: 8000 },
  lose: { type: '1/101', times: 1 },
  reorder: { type: '1/101', times: 1, ms: 2000 },
  overtake: { type: '1/101', times: 1, ms: 2000 },
  repeat: { type: '1/101', times: 1, ms: 2000 },
  late: {},
  refuse: { type: '1/1', times: 1, reason: 'Refused for a test' },
  approve: { requestId: '', status: 3 },
  session: { user: 'sara', end: true, expireToken: false },
  push: { user: 'sara', kind: 'message', text: '' },
  market: { rate: 200, exchange: '', status: 2, halt: '', resume: '' },
  clock: { shift: 0, speed: 1, stop: false, set: '' },
  segment: { code: 'EXG', omit: false, raiseVersion: false },
  read: { user: 'sara', symbol: '' },
  terse: { on: true },
  reset: { seed: 1 },
};

const REFRESH_MS = 2000;
const byId = id => document.getElementById(id);

async function send(name, form) {
  const body = {};
  for (const input of form.querySelectorAll('input')) {
    // A checkbox is sent even when it is off, so the command gets an explicit false. Empty inputs
    // are left out and count as not given. `valueAsNumber` is needed because the server refuses
    // texts where it expects numbers.
    if (input.type === 'checkbox') body[input.name] = input.checked;
    else if (input.value !== '') body[input.name] = input.type === 'number' ? input.valueAsNumber : input.value;
  }
  const answer = await fetch(`/control/${name}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  // `fetch` doesn't reject on status 400, so the server's error text is shown here like any other
  // answer.
  byId('result').textContent = `${name}: ${await answer.text()}`;
  // Shows the effect at once instead of at the next interval.
  await refresh();
}

function field(name, value) {
  const label = document.createElement('label');
  const input = document.createElement('input');
  input.name = name;
  // The type of the sample value decides the input: true gives a checkbox, 100 a number field,
  // "sara" a text field. The sample is also the initial value.
  if (typeof value === 'boolean') {
    input.type = 'checkbox';
    input.checked = value;
  } else {
    input.type = typeof value === 'number' ? 'number' : 'text';
    // Without "any", a number field steps by whole numbers, and the browser would not submit 0.3.
    input.step = 'any';
    input.value = value;
  }
  label.append(name, input);
  return label;
}

function commandForm([name, fields]) {
  const form = document.createElement('form');
  const button = document.createElement('button');
  button.textContent = name;
  // A button in a form submits it by default, so a click and the Enter key both lead to the
  // listener below.
  form.append(button, ...Object.entries(fields).map(([key, value]) => field(key, value)));
  form.addEventListener('submit', event => {
    // Keeps the browser from submitting the form itself and loading the page anew.
    event.preventDefault();
    send(name, form).catch(showFailure);
  });
  return form;
}

function showFailure(error) {
  byId('result').textContent = `The brokerage can't be reached: ${error.message}`;
}

function fill(id, rows) {
  // Replaces all rows in one go, so nothing of the previous state remains.
  byId(id).replaceChildren(
    ...rows.map(cells => {
      const row = document.createElement('tr');
      row.append(
        ...cells.map(text => {
          const cell = document.createElement('td');
          // `textContent` shows markup in a message as plain text. A missing user id becomes an
          // empty cell.
          cell.textContent = text ?? '';
          return cell;
        }),
      );
      return row;
    }),
  );
}

/**
 * Cuts the time of day in UTC, with milliseconds, out of the ISO text: "08:00:00.000" from a time
 * at eight o'clock.
 */
const clockTime = time => new Date(time).toISOString().slice(11, 23);

async function refresh() {
  const state = await (await fetch('/control/state')).json();
  byId('time').textContent = `${new Date(state.time).toISOString()}${state.isRunning ? '' : ' (stopped)'}`;
  fill(
    'codes',
    state.codes.toReversed().map(({ time, userId, subject, text }) => [clockTime(time), userId, subject, text]),
  );
  fill(
    'lines',
    state.lines.map(({ userId, channel }) => [userId, channel]),
  );
  fill(
    'messages',
    state.messages.map(({ time, userId, channel, direction, type }) => [
      clockTime(time),
      userId,
      channel,
      direction,
      type,
    ]),
  );
}

// `Object.entries` yields the pairs of name and fields that `commandForm` takes apart.
byId('commands').append(...Object.entries(COMMANDS).map(commandForm));
refresh().catch(showFailure);
// Each round catches its own failure, so the page goes on asking and recovers once the brokerage
// answers again.
setInterval(() => refresh().catch(showFailure), REFRESH_MS);
