// Under which addresses the pictures of cards lie.
#pragma once
#include "engine/base/format.h"
#include "game/master/rarity.h"

// Below SR the address names the rarity in capitals.
inline std::string_view RarityWord(CharacterEnums::Rarity rarity) {
  using CharacterEnums::Rarity;
  return rarity == Rarity::SRPlus ? "sr+" : rarity == Rarity::SR ? "sr" : FactsOf(rarity).Name;
}
inline std::string GetCharacterIconAddress(int appearance, CharacterEnums::Rarity rarity) {
  return Format("{0}_Icon/icon_chara_{1}_{0}", appearance, RarityWord(rarity));
}
inline std::string GetCharacterCardAddress(int appearance, CharacterEnums::Rarity rarity) {
  return Format("{0}_Card/card_{1}_{0}", appearance, RarityWord(rarity));
}
inline std::string RarityAddress(CharacterEnums::Rarity rarity) { return Format("rarity/{0}", FactsOf(rarity).Name); }
inline std::string AttributeAddress(CharacterEnums::Attribute attribute) {
  return Format("attribute/{0}", int(attribute));
}
