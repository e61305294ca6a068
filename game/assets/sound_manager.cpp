#include "game/assets/sound_manager.h"

void SoundManager::PlaySe(SeType, bool) {}
