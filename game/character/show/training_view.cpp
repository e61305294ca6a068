#include "game/character/show/training_view.h"

#include <algorithm>

#include "game/character/card_question.h"
#include "game/character/show/training_popups.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/gui/ui_effect_manager.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/show/campaign_popups.h"

namespace {

constexpr int SomebodysLook = 1051;

TrainingManager& Trainings() { return App::Get<TrainingManager>(); }
const UserModel& User() { return App::Get<UserManager>().GetUser(); }

bool IsLockedForPlayer(const TrainingModel& place) {
  return IsLocked(place, [](int episode) { return IsCleared(App::Get<QuestManager>().Records(), episode); });
}

bool CanPay(const TrainingModel& place) {
  return std::ranges::all_of(CostOf(place), [](const auto& price) { return Owned(price) >= price.Amount; });
}

std::vector<const TrainingModel*> Places() {
  std::vector<const TrainingModel*> places;
  for (const TrainingModel& place : TrainingMasters) {
    if (IsDisplayable(place, Trainings().In(place.TrainingAreaId), User().IsFinishedTutorial())) {
      places.push_back(&place);
    }
  }
  return places;
}

}  // namespace

bool IsTrainingOver(const std::string& completeDate) {
  return User().IsFinishedTutorial() && App::Get<ServerTimer>().GetRestTime(completeDate) < std::chrono::seconds(1);
}

// ---- a place

void CharacterTrainingListItem::Fill(const TrainingModel& place, const UserTrainingModel* training) {
  _place = &place;
  _completeDate = training ? training->CompleteDate : "";
  const bool isLocked = !training && IsLockedForPlayer(place);
  const auto card = training ? User().GetCharacter(training->CharacterCd) : nullptr;
  banner.Load(place.IllustratorAsset.empty() ? Format("image_training_{0}", place.TrainingAreaId)
                                             : place.IllustratorAsset);
  title.Set(place.TrainingAreaName);
  requiredTime.Set(Format("修行時間：{0}", GetRemainTime(place.WaitingTime * 60)));
  // A free area shows the outline of a character.
  figure.Show(!isLocked);
  figure.Load(card ? card->CharacterCardMaster().CharacterAppearanceId : SomebodysLook);
  figure.Light = card ? Color() : Color::Hex(0x3F5CC0, 0.35f);
  figure.Play("wait");
  stranger.Show(!training && !isLocked);
  locked.Show(isLocked);
  unlockCondition.Set(isLocked ? UnlockConditionOf(place) : "");

  costs.Show(!training && !isLocked);
  const bool lacksTicket = place.TicketCount > 0 && Owned(place.TicketId) < place.TicketCount;
  const bool lacksMoney = Owned(ItemConst::MarkaId) < place.MoneyCount;
  ticketRow.Show(place.TicketId >= 0 && place.TicketCount > 0);
  ticketIcon.Fill({ContentType::Item, place.TicketId});
  ticketCount.Set(Format("×{0}", place.TicketCount));
  ticketCount.SetColor(lacksTicket ? Color::Hex(0xD8432F) : Color::Hex(0x2A2450));
  moneyRow.Show(place.MoneyCount >= 0);
  moneyCount.Set(Format("{0:#,0}", place.MoneyCount));
  moneyCount.SetColor(lacksMoney ? Color::Hex(0xD8432F) : Color::Hex(0x2A2450));
  shortage.Show(lacksTicket || lacksMoney);

  SetRemainTime();
  if (training) Every(1, [this] { SetRemainTime(); });
}

void CharacterTrainingListItem::SetRemainTime() {
  const bool isAway = !_completeDate.empty(), isOver = isAway && IsTrainingOver(_completeDate);
  away.Show(isAway && !isOver);
  back.Show(isOver);
  frame.Back(isOver ? "ui/row/ready" : "ui/row");
  if (!isAway) return;
  const auto left = App::Get<ServerTimer>().GetRestTime(_completeDate);
  const int seconds = int(std::chrono::duration_cast<std::chrono::seconds>(left).count());
  remainTime.Set(GetRemainTime(seconds));
  gauge.SetValue(float(_place->WaitingTime * 60 - seconds), float(std::max(_place->WaitingTime * 60, 1)));
  if (isOver && figure.Reads() != "win") figure.Play("win");
  if (!isOver && !figure.IsPlaying()) figure.Play("attack1");
  if (!isOver && figure.Reads() == "wait") figure.Play("attack2");
}

// ---- the screen

Task<> CharacterTrainingView::Initialize() {
  campaignButton.OnClick([] { return Open<OpenCampaignPopup>(); });
  Every(1, [this] { CountThoseWhoAreBack(); });
  co_return;
}

void CharacterTrainingView::ShowRecord() {
  campaign.Show(!TrainingCampaigns().empty());
  const auto places = Places();
  awayCount.Set(std::to_string(Trainings().Models().size()));
  placeCount.Set(Format("/ {0}", places.size()));
  CountThoseWhoAreBack();
  list.Show(places,
            [this](CharacterTrainingListItem& item, const TrainingModel* place) {
              item.Fill(*place, Trainings().In(place->TrainingAreaId));
              item.detailButton.OnClick([place] { return Open<CharacterTrainingDetailPopup>(place); });
              item.cardSelectButton.OnClick([this, place] { return SelectCard(place); });
              item.skipButton.OnClick([this, place] { return Skip(place); });
              item.completeButton.OnClick([this, place] { return Complete(place, 0); });
            },
            {.From = Reader::Keep});
}

void CharacterTrainingView::CountThoseWhoAreBack() {
  const auto count = std::ranges::count_if(
      Trainings().Models(), [](const UserTrainingModel& one) { return IsTrainingOver(one.CompleteDate); });
  backBadge.Show(count > 0);
  backText.Set(Format("{0}枚が帰ってきました", count));
}

// In the list of cards a tap chooses, and the footer sends the card away. The choice ends when the list is rearranged,
// since a filter may hide the card.
Task<> CharacterTrainingView::SelectCard(const TrainingModel* place) {
  if (!CanPay(*place)) co_return co_await Tell("アイテム不足", "修行に必要なアイテムが不足しています。", "閉じる");
  struct Choice {
    std::string Card;
    Ref<TrainingFooter> Footer;
  };
  const auto choice = std::make_shared<Choice>();
  const auto choose = [choice, place](const std::string& code) {
    choice->Card = code;
    if (choice->Footer) choice->Footer->UpdateView(code, place);
  };
  const CardQuestion question{.Mode = CharacterEnums::Modes::Training,
                              .Marks =
                                  [choice](const UserCharacterModel& card) {
                                    CardMarks marks = MarksForTraining(card);
                                    marks.IsSelected = choice->Card == card.ObjectCd;
                                    return marks;
                                  },
                              .Footer =
                                  [this, choice, place](Node& below) {
                                    choice->Footer = below.Add<TrainingFooter>();
                                    choice->Footer->UpdateView("", place);
                                    choice->Footer->startButton.OnClick([this, choice, place] {
                                      return Start(place, User().GetCharacter(choice->Card));
                                    });
                                  },
                              .Rearranged = [choose] { choose(""); }};
  while (const auto code = co_await ChooseCard(question)) choose(*code);
}

Task<> CharacterTrainingView::Start(const TrainingModel* place, UserCharacterPtr card) {
  if (!card || !co_await Open<CharacterTrainingConfirmPopup>(card, place)) co_return;
  if (!co_await Busy(Trainings().Start(place->TrainingAreaId, card->ObjectCd))) co_return;
  co_await App::Get<UIEffectManager>().Play(UIEffects::TrainingStart);
  ReturnTo(SceneNames::CharacterTraining);
}

Task<> CharacterTrainingView::Skip(const TrainingModel* place) {
  const UserTrainingModel* training = Trainings().In(place->TrainingAreaId);
  if (!training) co_return;
  const auto paidWith = co_await Open<CharacterTrainingSkipPopup>(place, training->CompleteDate);
  if (paidWith) co_await Complete(place, *paidWith);
}

Task<> CharacterTrainingView::Complete(const TrainingModel* place, int skipCostId) {
  const UserTrainingModel* training = Trainings().In(place->TrainingAreaId);
  const auto card = training ? User().GetCharacter(training->CharacterCd) : nullptr;
  const UserCharacterModel before = card ? *card : UserCharacterModel();
  if (!co_await Busy(Trainings().End(place->TrainingAreaId, skipCostId))) co_return;
  co_await App::Get<UIEffectManager>().Play(UIEffects::TrainingEnd);
  if (card) co_await result.StartResult(before, card);
}

extern constexpr ScreenFacts CharacterTrainingScreen{.Name = SceneNames::CharacterTraining,
                                                     .Make = &MakeScreen<CharacterTrainingView>,
                                                     .Title = "修行",
                                                     .Menus = KeepsMenus};
