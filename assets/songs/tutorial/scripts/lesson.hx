// Nobody can lose the lesson, whichever side they play.

canDie = canDadDie = false;
