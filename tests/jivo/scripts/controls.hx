// What mods rely on in the players' controls. Each line that traces "BAD" is a fault.
import flixel.input.keyboard.FlxKey;
import jivo.backend.system.Control;
import jivo.backend.system.Controls;
import jivo.backend.system.Device;
import jivo.backend.system.KeyboardScheme;
import jivo.options.PlayerSettings;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);
function codes(action) return [for (input in action.inputs) input.inputID];

var set = new Controls("test");
same("actions", set.digitalActions[0].name + set.digitalActions[12].name + set.digitalActions[29].name, "upnote-upswitchmod");
same("a new set", [set.keyboardScheme, set.gamepadsAdded, set.UP, set.checkByName("note-left-press")], "[None,[],false,false]");
same("action of a control", set.getActionFromControl(Control.RESET).name, "reset");

set.bindKeys(Control.UP, [FlxKey.W]);
set.bindKeys(Control.UP, [FlxKey.W]);
same("binding adds", [for (a in [set._up, set._upP, set._upR]) a.inputs.length + "/" + a.inputs[0].trigger], "[2/1,2/2,2/-1]");
Controls.removeKeys(set._up, [FlxKey.W]);
same("removing takes all", [set._up.inputs.length, set._upP.inputs.length], [0, 2]);

set.addDefaultGamepad(0);
set.addDefaultGamepad(0);
same("gamepad twice", [set.gamepadsAdded, codes(set._up), codes(set._noteUp)], "[[0,0],[11,34,11,34],[]]");
set.removeGamepad(0);
same("gamepad removed", [set.gamepadsAdded, codes(set._up)], "[[0],[]]");

set.bindButtons(Control.NOTE_UP, 1, [2, 3]);
set.bindKeys(Control.NOTE_UP, [65, 66]);
same("name of the first input", set.getKeyName(Control.NOTE_UP), "X");
same("inputs", [set.getInputsFor(Control.NOTE_UP, Device.Gamepad(1)), set.getInputsFor(Control.NOTE_UP, Device.Keys, [9])], "[[2,3],[9,65,66]]");
set.replaceBinding(Control.NOTE_UP, Device.Keys, 67, 65);
same("replaced", set.getInputsFor(Control.NOTE_UP, Device.Keys), [66, 67]);
set.removeDevice(Device.Gamepad(1));
same("by the name of the control", set.getDialogueNameFromToken("Note_Up"), "B");
same("without input", set.getKeyName(Control.CHEAT), "NONE");
set.bindKeys(Control.CHEAT, [0, 65]);  // the first was cleared in the options
same("the first that counts", set.getKeyName(Control.CHEAT), "A");
set.addGamepadLiteral(4, [Control.BACK => [7]]);
same("own layout", set.getInputsFor(Control.BACK, Device.Gamepad(4)), [7]);

var other = new Controls("other", KeyboardScheme.Duo(true));
same("scheme", [codes(other._up), other.keyboardScheme], "[[87],Duo(true)]");
other.copyFrom(set);
other.copyFrom(set);
same("copied once", codes(other._noteUp), [87, 66, 67]);
other.mergeKeyboardScheme(KeyboardScheme.Duo(true));
same("merged", other.keyboardScheme, "Custom");
other.removeDevice(Device.Keys);
same("without keys", [codes(other._up), other.keyboardScheme], "[[],None]");

set.ACCEPT;
set.ACCEPT = true;
same("forced", set.ACCEPT, true);

same("both players' keys", [Options.SOLO_ACCEPT, Options.SOLO_RESET, Options.SOLO_LEFT == Options.SOLO_LEFT], "[[13,32],[82],false]");
var solo = PlayerSettings.solo;
PlayerSettings.reset();
PlayerSettings.init();
Options.applyKeybinds();
same("players", [PlayerSettings.numPlayers, PlayerSettings.solo == solo, codes(PlayerSettings.player2.controls._accept)], "[2,true,[32]]");
trace("all checked");
