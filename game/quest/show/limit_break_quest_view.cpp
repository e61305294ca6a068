#include "game/quest/show/limit_break_quest_view.h"

#include "game/character/card_screens.h"
#include "game/character/character_manager.h"
#include "game/core/calendar.h"
#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/guild/guild_manager.h"
#include "game/net/call.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"

Task<> LimitBreakQuestView::Initialize() {
  empty.Hide();
  co_await Busy(UpdateView());
}

// The list may have changed in a fight.
void LimitBreakQuestView::Shown() {
  QuestMenu.Set(1);
  Run(Busy(UpdateView()));
}

// Loads the list again after the number of cards has changed, and each hour, since requests for help expire.
void LimitBreakQuestView::ShowRecord() {
  if (_cardsAsked < 1) return;
  if (PlayersCards().size() != _cardsAsked) return Run(Busy(UpdateView()));
  if (App::Get<Calendar>().Hour() != _hour && !_looking.Running()) _looking = UpdateView(Caller::Game);
}

// Asks the server which cards have panels left. Guild members may have cleared some.
Task<> LimitBreakQuestView::UpdateView(Caller by) {
  _cardsAsked = PlayersCards().size();
  const int hour = App::Get<Calendar>().Hour();
  const auto answer = co_await App::Get<QuestManager>().FetchLimitBreakQuests(by);
  if (!answer) co_return;
  _hour = hour;
  co_await App::Get<GuildManager>().FollowOwnCall();
  ShowOffers(answer->GuildOffers);
  UserCharacters cards;
  for (const LimitBreakQuestContext& quest : answer->ChallengeCapableQuests) {
    const auto card = App::Get<UserManager>().GetUser().GetCharacter(quest.CharacterObjectId);
    if (card && !card->IsLimitBreakMaxedOut()) cards.push_back(card);
  }
  cards = DefineNormalizedUserCharacters(std::move(cards));  // without duplicates, as in the card list
  filterSort.Initialize(FilterType::UserCharacterModel,
                        [this, cards, from = Reader::Keep](const FilterSortContext& context) mutable {
                          ShowCards(UserFilterAndSort(cards, context),
                                    std::exchange(from, Reader::Top));  // after a change of the filter, from the top
                        });
}

void LimitBreakQuestView::ShowOffers(const std::vector<GuildOfferModel>& offers) {
  auto& guilds = App::Get<GuildManager>();
  guilds.TakeOffers(offers);
  const auto known = guilds.GuildOffers();
  enemyParent.Show(guilds.IsJoinedGuild());
  noEnemies.Show(known.empty());
  enemies.List::Show(known, [this](GuildOfferIcon& icon, const GuildOfferModel& offer) {
    icon.SetEnemy(EnemyOf(offer), offer.PlayerName);
    icon.OnClick([this, offer] { Run(AnswerOffer(offer)); });  // not owned by the icon, which is filled again meanwhile
  });
}

void LimitBreakQuestView::ShowCards(UserCharacters cards, Reader from) {
  _cards = std::move(cards);
  empty.Show(_cards.empty());
  characters.List::Show(_cards,
                        [this](MaskedCharacterIcon& icon, const UserCharacterPtr& card) {
                          icon.SetCharacter(card, {.IsLimitBreakReady = card->IsTargetLimitBreakPanelReadyToExecute()});
                          icon.OnClick([this, card] { return OpenSheets(card); });
                        },
                        {.From = from});
}

// Loads the cards first, since guild members may have cleared panels.
Task<> LimitBreakQuestView::OpenSheets(UserCharacterPtr card) {
  if (!co_await Busy(App::Get<CharacterManager>().LoadUserDataOnDemand())) co_return;
  Go(SceneNames::CharacterStrength({.Card = card->ObjectCd, .Among = _cards, .Breaks = true}));
}

extern constexpr ScreenFacts LimitBreakQuestScreen{.Name = SceneNames::LimitBreakQuest,
                                                   .Make = &MakeScreen<LimitBreakQuestView>,
                                                   .Title = "KALTOR突破",
                                                   .Menus = KeepsQuestMenu};
