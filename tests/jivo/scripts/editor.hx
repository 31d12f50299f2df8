// What scripts change in the chart editor while a dialog, a worker thread or a command still counts on it.
import jivo.backend.MusicBeatState;
import jivo.editors.charter.Charter;
import jivo.editors.charter.CharterEventScreen;
import jivo.editors.charter.CharterNoteTypesList;
import jivo.editors.ui.UISprite;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);

var frame = 0, dialog;
function update(elapsed) {
  frame++;
  var editor = Charter.instance;
  if (frame == 3) {
    MusicBeatState.skipTransIn = MusicBeatState.skipTransOut = true;
    FlxG.switchState(new Charter("dusty wings", "hard"));
  }
  if (frame == 8) {
    editor.waveformHandler.generateData("none", FlxG.sound.load(Paths.sound("menu/scroll"))).dispose();
    Charter.selection = [new UISprite()];
    editor._edit_copy();
    same("copied", editor.clipboard, "[]");
    editor.noteTypes = ["a", "b"];
    editor.openSubState(dialog = new CharterNoteTypesList());
  }
  if (frame == 11) {
    editor.noteTypes = [];
    dialog.saveList();
    same("note types", editor.noteTypes, "[a,b]");
    var marker = editor.eventsGroup.members[0];
    marker.events = [{name: "Camera Flash", time: 0, params: [true, "#FF0000", 4, "camGame"]}];
    editor.openSubState(dialog = new CharterEventScreen(marker.step, marker));
  }
  if (frame == 14) {
    dialog.paramsPanel.memberAdded.add(field -> for (i in 0...100) dialog.events[0].params.push(i));
    dialog.changeTab(0, false);
    same("fields", dialog.paramsFields.length, 4);
  }
  if (frame == 20) trace("all checked");
}
