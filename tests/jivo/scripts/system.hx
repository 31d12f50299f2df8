// The program around the game as mods see and change it. Each line that traces "BAD" is a fault.
import jivo.backend.MusicBeatState;
import flixel.FlxState;
import jivo.backend.system.Level;
import jivo.backend.system.Logs;
import jivo.backend.system.Main;
import jivo.backend.system.framerate.Framerate;
import jivo.backend.system.framerate.FramerateCategory;
import jivo.backend.system.framerate.SystemInfo;
import jivo.backend.system.macros.DefinesMacro;
import jivo.backend.utils.ConsoleColor;
import jivo.backend.utils.FileAttributeWrapper;
import jivo.backend.utils.NativeAPI;
import jivo.backend.utils.WindowUtils;
import openfl.events.KeyboardEvent;
import Sys;
import sys.io.File;
import sys.thread.Thread;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);

var line = [Logs.logText("text", ConsoleColor.RED)];
same("the same line", Logs.prepareColoredTrace(line, Level.WARNING) == line, true);
same("its pieces", [for (i in [0, 2, 3, 4, 5]) line[i].text + line[i].color], "[[  7,  |7,   WARNING   6,] 7,text12]");

// The game keeps its proportions in any window; a state may change its size.
var scale = Main.scaleMode;
function sizeIn(width, height) {
  scale.updateGameSize(width, height);
  return scale.gameSize.x + "x" + scale.gameSize.y;
}
same("sizes", [sizeIn(1366, 768), sizeIn(800, 600), sizeIn(2560, 1080), sizeIn(0, 0)], "[1365x768,800x450,1920x1080,1920x1080]");
scale.width = 960;
same("a smaller game", [FlxG.width, FlxG.height, FlxG.camera.width, scale.height], "[960,720,960,720]");

var defines = DefinesMacro.defines;
defines.set("mine", "1");
same("defines", [DefinesMacro.defines.get("mine"), DefinesMacro.defines.get("flixel")], "[null,5.3.0]");

File.saveContent("read only.txt", "");
same("attributes", [NativeAPI.addFileAttributes("read only.txt", 1), NativeAPI.getFileAttributes("read only.txt").isReadOnly,
  NativeAPI.addFileAttributes("none", 1)], "[1,true,0]");
var flags = new FileAttributeWrapper(0x22);
flags.isHidden = false;
flags.isOffline = true;
same("flags", flags, "(flags: 4128 | isArchived: true | isHidden: false | isNormal: false | isNotContentIndexed: false | " +
  "isOffline: true | isReadOnly: false | isSystem: false | isTemporary: false | isCompressed: false | isDevice: false | " +
  "isDirectory: false | isEncrypted: false | isReparsePoint: false | isSparseFile: false | isNothing: false)");

// The window stays open once while something isn't saved.
var tries = 0, closing = FlxG.stage.window.onClose;
WindowUtils.onClosing = function() tries++;
function triesToClose() { closing.dispatch(); return closing.canceled; }
WindowUtils.preventClosing = true;
same("closing", [triesToClose(), triesToClose(), tries], "[true,true,1]");  // nobody has seen a question yet
WindowUtils.resetClosing();
same("closing again", triesToClose(), true);
WindowUtils.preventClosing = false;
same("nothing to save", triesToClose(), false);
WindowUtils.onClosing = null;

WindowUtils.endfix = " (X)";
same("title's end", [WindowUtils.suffix, FlxG.stage.window.title], "[ (X),Jivo - Vantor Engine (X)]");
WindowUtils.resetAffixes();
WindowUtils.prefix = "* ";
same("title", FlxG.stage.window.title, "* Jivo - Vantor Engine");

SystemInfo.osInfo = SystemInfo.memType = "Unknown";
SystemInfo.cpuName = SystemInfo.gpuName = "Chip";
SystemInfo.vRAM = "8.00GB";
SystemInfo.formatSysInfo();
same("machine", SystemInfo.__formattedSysText, "\nCPU: Chip x86 64-Bit\nVRAM: 8.00GB");

class Panel extends FramerateCategory {
  override function __enterFrame(time) {
    text.text = "mine";
    super.__enterFrame(time);
  }
}
var overlay = Framerate.instance, panel = new Panel("Title");
overlay.__addCategory(panel);
function pressF3() FlxG.stage.dispatchEvent(new KeyboardEvent("keyUp", true, false, 0, 114));

FlxG.elapsed = 1 / 60;
for (i in 0...200) Framerate.fpsCounter.__enterFrame(0);
same("a steady rate", Framerate.fpsCounter.fpsNum.text, "60");

// The threads take turns.
var workers = [];
function work(turn) Main.execAsync(function() workers[turn] = Main.gameThreads.indexOf(Thread.current()));
Main.__threadCycle = 0;
for (turn in 0...5) work(turn);
while (workers.length < 5 || workers.contains(null)) Sys.sleep(0.001);
same("workers", workers, "[0,1,2,3,0]");

var frame = 0;
function update(elapsed) {
  frame++;
  if (frame == 2) {
    pressF3();
    same("panels", Framerate.debugMode, 2);
    MusicBeatState.skipTransOut = true;
    FlxG.switchState(new FlxState());
  } else if (frame == 12) {
    same("usual size again", [FlxG.width, FlxG.camera.width], "[1280,1280]");
    same("panel", [panel.title.text, panel.text.text], "[Title,mine]");
    same("state", overlay.categories[1].text.text.split("\n")[0], "State: flixel.FlxState");
    pressF3();
    same("nothing", Framerate.debugMode, 0);
  } else if (frame == 25) {
    same("faded", overlay.alpha < 0.05, true);
    trace("all checked");
  }
}
