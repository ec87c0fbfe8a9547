export interface CampaignMarkup {
  readonly text: string;
  /** Empty without one. */
  readonly video: string;
}

/** The video of a notice plays on its own, so it is taken out of the text. */
export function splitCampaign(markup: string): CampaignMarkup {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  const video = body.querySelector('video');
  video?.remove();
  return { text: body.innerHTML, video: video?.outerHTML ?? '' };
}
