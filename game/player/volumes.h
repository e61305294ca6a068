// The player's volumes, as they are heard. Silence leaves them as they are; this device remembers it.
#pragma once

class UserManager;

void BindVolumes(UserManager& user);
bool IsMuted();
void Mute(bool isMuted);
