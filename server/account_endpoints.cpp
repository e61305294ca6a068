// Changes to the account: names, settings and credits.
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "game/master/reward_rows.h"
#include "game/player/ng_words.h"
#include "game/rewards/item_manager.h"
#include "server/credits.h"
#include "server/endpoints.h"
#include "server/gifts.h"

namespace {

constexpr int GemsMissing =
    10036;  // this call has a number of its own for missing gems; the client shows another text for it

// 0 when the text is allowed, else the status to answer with.
int RefusalOf(const std::string& text, LengthLimit limit, int tooLong, int ngWord) {
  const int length = TextLength(text);
  if (length < limit.Min || length > limit.Max) return tooLong;
  return IsNgWord(text) ? ngWord : 0;
}

UserUpdateNameResponse UpdateName(Visit& visit) {
  const std::string name = visit.Text("userName");
  if (!IsName(name)) return visit.Refuse<UserUpdateNameResponse>(Status::InvalidParameter);
  if (const int status =
          RefusalOf(name, UserNameLength, Status::UserInvalidNameLength, Status::USER_NAME_INCLUDED_NG_WORD))
    return visit.Refuse<UserUpdateNameResponse>(status);
  UserUpdateNameResponse answer;
  answer.UserName = name;
  answer.Info.emplace().userName = visit.Player.Info.userName = name;
  return answer;
}

UserUpdateMessageResponse UpdateMessage(Visit& visit) {
  const std::string message = visit.Text("message");
  const int status =
      RefusalOf(message, UserMessageLength, Status::UserInvalidMessageLength, Status::GREETING_INCLUDED_NG_WORD);
  if (status != 0) return visit.Refuse<UserUpdateMessageResponse>(status);
  UserUpdateMessageResponse answer;
  answer.Message = message;
  answer.Info.emplace().message = visit.Player.Info.message = message;
  return answer;
}

UserResponse UpdateConfig(Visit& visit) {
  ConfigModel& config = visit.Player.Config;
  config = {.GameQuality = visit.Int("gameQuality"),
            .AdvTextSpeed = visit.Int("advTextSpeed"),
            .IsVoiceDownload = visit.Int("isVoiceDownload") == 1,
            .VoiceVolume = visit.Int("voiceVolume"),
            .BgmVolume = visit.Int("bgmVolume"),
            .SeVolume = visit.Int("seVolume"),
            .IsReceiveOfficialNotice = visit.Int("isReceiveOfficialNotice") == 1,
            .IsReceiveCreditNotice = visit.Int("isReceiveCreditNotice") == 1,
            .IsReceiveEventNotice = visit.Int("isReceiveEventNotice") == 1};
  UserResponse answer;
  answer.Config = config;
  return answer;
}

UserResponse UpdateTutorial(Visit& visit) {
  const int step = visit.Int("step");
  if (step > TutorialConst::FinishStep) return visit.Refuse(Status::InvalidParameter);
  // The tutorial never goes back.
  visit.Player.Info.TutorialStep = std::max(visit.Player.Info.TutorialStep, step);
  NoteTutorialEnd(visit.Player);
  UserResponse answer;
  answer.Info.emplace().tutorialCompleteDate = visit.Player.Info.tutorialCompleteDate;
  return answer;
}
UserResponse UpdateTutorialFlags(Visit& visit) {
  visit.Player.Info.FunctionTutorialStep = visit.Int("flags");
  return {};
}

// ---- credits

UserResponse WithCredits(Visit& visit) {
  UserResponse answer;
  UserInfoModel& info = answer.Info.emplace();
  info.UserCreditSet = visit.Player.Info.UserCreditSet;
  info.freeGem = visit.Player.Info.freeGem;
  info.paidGem = visit.Player.Info.paidGem;
  info.cmCount = visit.Player.Info.cmCount;
  return answer;
}

UserResponse RecoveryCreditByGem(Visit& visit) {
  const int count = visit.Int("creditCount");
  if (!GiveBackCredits(visit.Player, count)) return visit.Refuse(Status::NotMatchCondition);
  UserResponse paid;
  if (!Pay(visit, {ContentType::Item, ItemConst::FreeGemId, count * CreditUnit()}, paid))
    return visit.Refuse(GemsMissing);
  return WithCredits(visit);
}

UserResponse RecoveryCreditByItem(Visit& visit) {
  const int item = visit.Int("item_id"), count = visit.Int("count");
  if (item != ItemConst::CreditRecovery || !visit.Has(item, count) || !GiveBackCredits(visit.Player, count)) {
    return visit.Refuse(Status::NotMatchCondition);
  }
  UserResponse answer = WithCredits(visit);
  answer.Items = visit.Spend(item, count);
  return answer;
}

UserResponse RecoveryCreditByCmWatch(Visit& visit) {
  if (visit.Player.Info.CmCount() < 1) return visit.Refuse(Status::ExceedCmWatchCount);
  if (!GiveBackCredits(visit.Player, 1)) return visit.Refuse(Status::NotMatchCondition);
  visit.Player.Info.cmCount = visit.Player.Info.CmCount() - 1;
  return WithCredits(visit);
}

UserResponse PlayByZeroCredit(Visit& visit) {
  const ItemModel* ticket = ItemMap.Find(ItemConst::PlaySubscription);
  if (!ticket || visit.Int("item_id") != ticket->ItemId || !visit.Has(ticket->ItemId, 1))
    return visit.Refuse(Status::NotMatchCondition);
  UserCredit credit = CreditsNow(visit.Player);
  if (!credit.MayPlayFree()) return visit.Refuse(Status::NotMatchCondition);
  credit.SubscriptionItemId = ticket->ItemId;
  credit.FinishDate = FormatDate(Now() + std::chrono::seconds(ticket->Value), ServerDateFormat);
  visit.Player.Info.UserCreditSet = credit;
  UserResponse answer = WithCredits(visit);
  answer.Items = visit.Spend(ticket->ItemId, 1);
  return answer;
}

}  // namespace

void AddAccountEndpoints(Endpoints& endpoints) {
  endpoints["user/name/update"] = Answers<UpdateName>();
  endpoints["user/message/update"] = Answers<UpdateMessage>();
  endpoints["user/config/update"] = Answers<UpdateConfig>();
  endpoints["user/tutorial/update"] = Answers<UpdateTutorial>();
  endpoints["user/tutorial/updateFlags"] = Answers<UpdateTutorialFlags>();
  endpoints["user/recoveryCreditByGem"] = Answers<RecoveryCreditByGem>();
  endpoints["user/recoveryCreditByItem"] = Answers<RecoveryCreditByItem>();
  endpoints["user/recoveryCreditByCmWatch"] = Answers<RecoveryCreditByCmWatch>();
  endpoints["user/playByZeroCredit"] = Answers<PlayByZeroCredit>();
}
