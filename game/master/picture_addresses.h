// Under which addresses the pictures of cards and contents lie. The pictures that a server offers have the same ones.
#pragma once
#include <string>

#include "game/enums/character_enums.h"
#include "game/enums/content_type.h"

std::string GetCharacterIconAddress(int appearance, CharacterEnums::Rarity rarity);
std::string GetCharacterCardAddress(int appearance, CharacterEnums::Rarity rarity);
std::string GetCharacterCutInAddress(int appearance, CharacterEnums::Rarity rarity);
std::string RarityAddress(CharacterEnums::Rarity rarity);
std::string RarityBadgeAddress(CharacterEnums::Rarity rarity);  // in the corner of an icon
std::string AttributeAddress(CharacterEnums::Attribute attribute);
// A card's picture brings a frame of its own.
std::string ContentPicture(ContentType type, int contentId);
