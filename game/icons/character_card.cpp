#include "game/icons/character_card.h"

#include "game/character/card_make.h"
#include "game/core/display_texts.h"
#include "game/master/picture_addresses.h"
#include "game/master/queries.h"

void CharacterCard::SetCharacter(const UserCharacterModel& shown) {
  const CharacterCardModel& card = shown.CharacterCardMaster();
  UserCharacterModel best = CreateByCatalog(card);
  best.SecretCards = shown.SecretCards;  // the card at hand has this bonus, too
  const CharacterSeriesAppearanceModel& look = best.CharacterSeriesAppearanceMaster();
  const bool isGreat = card.Rarity >= CharacterEnums::Rarity::SR;
  LoadIconImage(GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity));
  nickName.Set(look.NickName);
  characterName.Set(look.CardName);
  flavor.Set(isGreat ? look.DescriptionSr : look.DescriptionR);
  cardFlavor.Set(CommentOf(look, card.Rarity));
  characterVoice.Set("CV: " + best.CharacterMaster().CvName);
  characterVoice.Show(!best.CharacterMaster().CvName.empty());
  const CardStats stats = best.ViewDeckStats();
  maxTotalPower.Set(ToCurrencyString(best.GetViewDeckTotalPower()));
  maxHp.Set(ToCurrencyString(stats.Hp));
  maxAtk.Set(ToCurrencyString(stats.Atk));
  maxDef.Set(ToCurrencyString(stats.Def));
}

// The front is made transparent, not covered, since ears reach over the frame. It is still drawn, so it is ready when
// the card is turned back.
void CharacterCard::Reverse() {
  back.Show(!back.IsShown());
  Face().Tint(Color{}.Fade(IsReversed() ? 0 : 1));
}

void MaskedCharacterCard::SetCharacter(const CharacterCardModel& card, bool isNew, bool shouldMask) {
  LoadIconImage(shouldMask ? "album/unknown" : GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity));
  newTransform.Show(isNew);
  focus.Hide();
}

void LimitBreakStarsControl::SetStars(int limitBreakCount, int most) {
  for (int i = 0; i < int(stars.size()); ++i) {
    stars[std::size_t(i)].Show(i < most);
    stars[std::size_t(i)].Load(i < limitBreakCount ? "ui/star/on" : "ui/star/off");
  }
}
