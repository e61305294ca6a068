// The kinds of sound. Their names are part of the cues.
#pragma once

enum class SeType {
  None, SELECT, CANCEL, TAB, SLIDE, GET, WINDOW, CLOSE, NEWS, OPEN, CHAT, LOGIN, CREDIT, VIDEO, TURN, RECORD, TITLE_1, POPUP,
  RESULT = 100, INSPIRATION, EXP, LEVEL, MISSION, REWARD,
  OTHER = 200,
  ADV = 300, ADV_TITLE,
};
