/** What every stand-in of a plug-in can do. */
export class WebPlugin {
  echo<Value>(value: Value): Promise<Value> {
    return Promise.resolve(value);
  }
}
