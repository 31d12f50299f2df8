// Scripts as mods write them, for tests that need real ones.
#pragma once

inline constexpr const char* kSampleScripts[] = {
    R"(import flixel.FlxSprite;
import flixel.util.FlxColor as Colour;

var sprites:Array<FlxSprite> = [];
public var combo:Map<String, Array<Int>>= ["sick" => [1, 2], "good" => []];
static final LIMIT = 0xFF;

// Runs once.
function create() {
  for (i in 0...4) {
    var sprite = new FlxSprite(i * 112.5, -50).loadGraphic(Paths.image('notes/' + i));
    sprite.alpha = i % 2 == 0 ? 1 : .5;
    sprites.push(sprite);
  }
  #if (windows && !mobile) window.title = "Test"; #else trace('other'); #end
}

function onBeat(beat:Int, ?strength:Float = 0.5):Void {
  if (beat % 4 == 0 && strength >= 0.25) camera.zoom += 0.015; else return;
  switch (beat) {
    case 1 | 2, 3: trace("low \u00e9\n");
    case 16:
      var total = 0;
      total++;
    default: beat -= 1;
  }
}
)",
    R"(class Ghost extends flixel.FlxSprite {
  public var speed:Float = 2e-1;
  var target:{x:Float, y:Float};

  function new(x, y) {
    super(x, y);
    onDone = (name, count:Int) -> { done = true; };
  }

  override public function update(elapsed) {
    super.update(elapsed);
    try {
      x -= (x - target?.x ?? 0) * speed;
    } catch (e:Dynamic) {
      trace(e);
    }
    while (angle > 360) angle -= 360;
    do { frames--; } while (frames > 0);
  }
}

var squares = [for (i in 0...10) if (i != 5) i * i];
var ghosts = {first: new Ghost(0, 0), "second": null, list: [1, 2, 3]};
var pick = x -> x is Ghost;
@:keep @note(1, "b") function last() { for (key => value in ghosts) { if (!value) continue; break; } throw 'no'; }
)"};
