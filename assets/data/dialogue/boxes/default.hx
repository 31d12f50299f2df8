// The stage steps back while somebody speaks.
var shade = new FlxSprite();

function postCreate() {
  shade.makeGraphic(1, 1, 0xFF0B1B2B);
  shade.scale.set(FlxG.width, FlxG.height);
  shade.updateHitbox();
  shade.alpha = 0;
  cutscene.insert(0, shade);
  FlxTween.tween(shade, {alpha: 0.6}, 0.5);
}

// Who spoke last ducks before the box that hides the lower edge of the portrait is gone.
function playBubbleAnim(event) {
  if (event.suffix != "-close") return;
  FlxTween.tween(shade, {alpha: 0}, 0.2);
  if (cutscene.curMusic != null) cutscene.curMusic.fadeOut(0.2);
  for (speaker in cutscene.charMap) FlxTween.tween(speaker, {y: speaker.y + 240, alpha: 0}, 0.12);
}
