// Applies the player's volumes to the sound. Muting does not change the volumes, and is stored on this device.
#pragma once

class UserManager;

void BindVolumes(UserManager& user);
bool IsMuted();
void Mute(bool isMuted);
