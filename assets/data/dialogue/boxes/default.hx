// The stage steps back while somebody speaks, and the singers leave it: nobody stands there twice.
var shade = new FlxSprite();
var away = [];

function postCreate() {
  shade.makeGraphic(1, 1, 0xFF0B1B2B);
  shade.scale.set(FlxG.width, FlxG.height);
  shade.updateHitbox();
  shade.alpha = 0;
  cutscene.insert(0, shade);
  FlxTween.tween(shade, {alpha: 0.6}, 0.5);
  var game = PlayState.instance;
  if (game == null) return;
  leave(game.camHUD);
  for (line in game.strumLines.members) for (singer in line.characters) if (singer != null) leave(singer);
}

function leave(who) {
  away.push({who: who, alpha: who.alpha});
  FlxTween.tween(who, {alpha: 0}, 0.3);
}

// The last speaker ducks before the box that hides the lower edge of the portrait is gone.
function playBubbleAnim(event) {
  if (event.suffix != "-close") return;
  FlxTween.tween(shade, {alpha: 0}, 0.2);
  for (one in away) FlxTween.tween(one.who, {alpha: one.alpha}, 0.2);
  if (cutscene.curMusic != null) cutscene.curMusic.fadeOut(0.2);
  for (speaker in cutscene.charMap) if (speaker != null) FlxTween.tween(speaker, {y: speaker.y + 240, alpha: 0}, 0.12);
}

// All are there before a next dialogue begins, and when a script ended this one in the middle.
function comeBack() {
  for (one in away) {
    FlxTween.cancelTweensOf(one.who);
    one.who.alpha = one.alpha;
  }
  away = [];
}
function close(event) comeBack();
function destroy() comeBack();
