// Notes for what the band plays. The singer doesn't sing them: a hit moves no mouth, and a miss mutes no voice.

function onNoteHit(event) if (event.noteType == "band") event.preventAnim();
function onPlayerMiss(event) if (event.noteType == "band") event.preventVocalsMute();
