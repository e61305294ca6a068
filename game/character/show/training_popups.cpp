#include "game/character/show/training_popups.h"

#include <algorithm>

#include "game/character/players_cards.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/quest_rows.h"
#include "game/player/item_manager.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_looks.h"

namespace {

MarkedText LevelText(int level) { return Markup("<size=46%>Lv</size>{0}", level); }

}  // namespace

int LevelAfterTraining(const UserCharacterModel& card, const TrainingModel& place) {
  return card.GetTrainingNextLevel(TrainingExpOf(place, App::Get<LibraryCollectionManager>().Library));
}

std::string UnlockConditionOf(const TrainingModel& place) {
  const QuestStoryModel* story = place.OpenQuest >= 0 ? QuestStoryMap.Find(place.OpenQuest) : nullptr;
  return story ? StoryLabel(*story) + "\nクリアで解放" : "";
}

void CharacterTrainingDetailPopup::Fill(const TrainingModel* place) {
  location.Set(place->TrainingAreaName);
  waitingTime.Set(GetRemainTime(place->WaitingTime * 60));
  ticketRow.Show(place->TicketId >= 0 && place->TicketCount > 0);
  ticketIcon.Fill({ContentType::Item, place->TicketId});
  ticketText.Set(Format("×{0}", place->TicketCount));
  moneyRow.Show(place->MoneyCount >= 0);
  moneyText.Set(Format("{0:#,0}", place->MoneyCount));
  expText.Set(Format("{0:#,0}", TrainingExpOf(*place, App::Get<LibraryCollectionManager>().Library)));
  const std::string condition = UnlockConditionOf(*place);
  questRow.Show(!condition.empty());
  questText.Set(condition);
}

void TrainingFooter::UpdateView(std::string characterCd, const TrainingModel* place) {
  _characterCd = std::move(characterCd);
  _place = place;
  ShowRecord();
}

void TrainingFooter::ShowRecord() {
  UserCharacterPtr card = App::Get<UserManager>().GetUser().GetCharacter(_characterCd);
  chosen.Show(card != nullptr);
  advice.Show(!card);
  startButton.Enable(card && !IsTraining(*card));
  if (!card) return;
  characterName.Set(card->Name());
  preLevel.Set(LevelText(card->Level));
  nextLevel.Set(LevelText(LevelAfterTraining(*card, *_place)));
  icon.SetCharacter(std::move(card));
}

void CharacterTrainingConfirmPopup::Fill(UserCharacterPtr card, const TrainingModel* place) {
  message.Set(Format("「{0}」へ送り出しますか？", place->TrainingAreaName));
  preLevel.Set(LevelText(card->Level));
  nextLevel.Set(LevelText(LevelAfterTraining(*card, *place)));
  icon.SetCharacter(std::move(card), false);
  ticketRow.Show(place->TicketId >= 0 && place->TicketCount > 0);
  ticketIcon.Fill({ContentType::Item, place->TicketId});
  ticketConsume.Set(Format("消費：{0}", place->TicketCount));
  ticketHave.Set(Format("所持：{0}", ToCurrencyString(Owned(place->TicketId))));
  moneyRow.Show(place->MoneyCount > 0);
  moneyConsume.Set(Format("消費：{0}", ToCurrencyString(place->MoneyCount)));
  moneyHave.Set(Format("所持：{0}", ToCurrencyString(Owned(ItemConst::MarkaId))));
  decisionButton.OnClick([this] { Reply(true); });
}

void CharacterTrainingSkipPopup::Fill(const TrainingModel* place, std::string completeDate) {
  _place = place;
  _completeDate = std::move(completeDate);
  gemButton.OnClick([this] { Reply(ItemConst::FreeGemId); });
  ticketButton.OnClick([this] { Reply(_place->SkipCostId); });
}

void CharacterTrainingSkipPopup::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  const UserInfoModel& info = *user.Info;
  const int most = TrainingSkipMaxCount(), used = GetCurrentSkipCount(info.Training.value_or(TrainingSkipModel()));
  skipCount.Set(Format("{0} / {1}", std::max(most - used, 0), most));

  const int gems = GetSkipCostCount(_place->SkipGemCount, _completeDate);
  gemIcon.Fill({ContentType::Item, ItemConst::FreeGemId});
  gemCost.Set(Format("{0} 個", gems));
  gemHave.Set(Format("{0} 個", ToCurrencyString(info.TotalGem())));
  gemButton.Enable(used < most && info.TotalGem() >= gems);

  const int tickets = GetSkipCostCount(_place->SkipCostCount, _completeDate);
  const std::int64_t held = user.IsFinishedTutorial() ? Owned(_place->SkipCostId) : 0;
  const ItemModel* ticket = ItemMap.Find(_place->SkipCostId);
  const std::string closeAt = ticket ? ticket->CloseAt : "";
  const int days = DefineGivenDayUntil(closeAt);
  ticketIcon.Fill({ContentType::Item, _place->SkipCostId});
  ticketCost.Set(Format("{0} 枚", tickets));
  ticketHave.Set(Format("{0} 枚", ToCurrencyString(held)));
  expireRow.Show(days >= 0);
  expireText.Set(Format("あと{0} 日", days));
  const bool canPay = used < most && held >= tickets && IsWithinDuration("", closeAt);
  ticketButton.Enable(canPay || _place->TrainingAreaId == 0);
}
