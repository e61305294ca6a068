// The addresses of pictures for cards and contents. Downloaded pictures have the same addresses.
#pragma once
#include <string>

#include "game/enums/character_enums.h"
#include "game/enums/content_type.h"

std::string GetCharacterIconAddress(int appearance, CharacterEnums::Rarity rarity);
std::string GetCharacterCardAddress(int appearance, CharacterEnums::Rarity rarity);
std::string GetCharacterCutInAddress(int appearance, CharacterEnums::Rarity rarity);
std::string RarityAddress(CharacterEnums::Rarity rarity);
std::string RarityBadgeAddress(CharacterEnums::Rarity rarity);  // for the corner of an icon
std::string AttributeAddress(CharacterEnums::Attribute attribute);
// The picture of a content. Pictures of cards already include a frame.
std::string ContentPicture(ContentType type, int contentId);
