#include "game/deck/show/passive_effect_popup.h"

#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"

void PassiveEffectPopup::Fill(const std::vector<UpdatedCharacterStatusContext>& contexts) {
  const auto effects = DescribePassiveEffects(contexts);
  warning.Show(effects.empty());
  listView.Node::Show(!effects.empty());
  listView.Show(effects, [](PassiveEffectView& view, const PassiveEffectDescription& effect) {
    view.icon.SetCharacter(effect.Card, false);
    if (!effect.Card) view.icon.LoadIconImage("icon/camp");
    const bool isAbility = effect.PassiveType == AffectedPassiveEffect::Source::Ability;
    view.passiveEffectIcon.Load(isAbility ? "icon/grow" : "icon/friend");
    view.passiveEffectName.Set(effect.Card ? effect.Card->Name() : effect.Heading);
    view.effectName.Set(effect.Name);
    view.effectDescription.Set(effect.Description);
  });
}

extern constexpr PopupSamples PassiveEffectSamples = {
    {"PassiveEffectPopup",
     [](PopupManager& by) {
       Formation formation;
       for (const auto& card : *App::Get<UserManager>().GetUser().Characters)
         formation.Characters.push_back({card.get()});
       by.Run(by.Open<PassiveEffectPopup>(ComputePassiveEffects(formation)));
     },
     true}};
