#include "game/deck/passive_effect_popup.h"

#include "game/player/user_manager.h"

void PassiveEffectPopup::Fill(const std::vector<UpdatedCharacterStatusContext>& contexts) {
  const auto effects = DescribePassiveEffects(contexts);
  warning.Show(effects.empty());
  listView.Node::Show(!effects.empty());
  listView.Show(effects, [](PassiveEffectView& view, const PassiveEffectDescription& effect) {
    const auto card = App::Get<UserManager>().GetUser().GetCharacter(effect.ObjectCd);
    view.icon.SetCharacter(card, false);
    const bool isAbility = effect.PassiveType == AffectedPassiveEffect::Source::Ability;
    view.passiveEffectIcon.Load(isAbility ? "icon/grow" : "icon/friend");
    view.passiveEffectName.Set(card ? card->Name() : effect.Heading);
    view.effectName.Set(effect.Name);
    view.effectDescription.Set(effect.Description);
  });
}
