// Changes to the account: names, settings and credits.
#include "game/core/constants.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "game/master/reward_rows.h"
#include "game/player/item_manager.h"
#include "game/player/ng_words.h"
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

UserUpdateNameResponse UpdateName(CallContext& context) {
  const std::string name = context.Text("userName");
  if (!IsName(name)) return context.Refuse(Status::InvalidParameter);
  if (const int status =
          RefusalOf(name, UserNameLength, Status::UserInvalidNameLength, Status::USER_NAME_INCLUDED_NG_WORD))
    return context.Refuse(status);
  context.Player.Info.userName = name;
  return {.UserName = name};
}

UserUpdateMessageResponse UpdateMessage(CallContext& context) {
  const std::string message = context.Text("message");
  const int status =
      RefusalOf(message, UserMessageLength, Status::UserInvalidMessageLength, Status::GREETING_INCLUDED_NG_WORD);
  if (status != 0) return context.Refuse(status);
  context.Player.Info.message = message;
  return {.Message = message};
}

UserResponse UpdateConfig(CallContext& context) {
  ConfigModel& config = context.Player.Config;
  config = {.GameQuality = context.Int("gameQuality"),
            .AdvTextSpeed = context.Int("advTextSpeed"),
            .IsVoiceDownload = context.Int("isVoiceDownload") == 1,
            .VoiceVolume = context.Int("voiceVolume"),
            .BgmVolume = context.Int("bgmVolume"),
            .SeVolume = context.Int("seVolume"),
            .IsReceiveOfficialNotice = context.Int("isReceiveOfficialNotice") == 1,
            .IsReceiveCreditNotice = context.Int("isReceiveCreditNotice") == 1,
            .IsReceiveEventNotice = context.Int("isReceiveEventNotice") == 1};
  UserResponse answer;
  answer.Config = config;
  return answer;
}

UserResponse UpdateTutorial(CallContext& context) {
  const int step = context.Int("step");
  if (step > TutorialConst::FinishStep) return context.Refuse(Status::InvalidParameter);
  // The tutorial never goes back.
  context.Player.Info.TutorialStep = std::max(context.Player.Info.TutorialStep, step);
  NoteTutorialEnd(context.Player);
  return {};
}
UserResponse UpdateTutorialFlags(CallContext& context) {
  context.Player.Info.FunctionTutorialStep = context.Int("flags");
  return {};
}

// ---- credits

UserResponse RecoveryCreditByGem(CallContext& context) {
  const int count = context.Int("creditCount");
  if (!GiveBackCredits(context.Player, count)) return context.Refuse(Status::NotMatchCondition);
  UserResponse answer;
  if (!Pay(context, {ContentType::Item, ItemConst::FreeGemId, count * CreditUnit()}, answer))
    return context.Refuse(GemsMissing);
  return answer;
}

UserResponse RecoveryCreditByItem(CallContext& context) {
  const int item = context.Int("item_id"), count = context.Int("count");
  if (item != ItemConst::CreditRecovery || !context.Has(item, count) || !GiveBackCredits(context.Player, count)) {
    return context.Refuse(Status::NotMatchCondition);
  }
  return {.Items = context.Spend(item, count)};
}

UserResponse RecoveryCreditByCmWatch(CallContext& context) {
  if (context.Player.Info.CmCount() < 1) return context.Refuse(Status::ExceedCmWatchCount);
  if (!GiveBackCredits(context.Player, 1)) return context.Refuse(Status::NotMatchCondition);
  context.Player.Info.cmCount = context.Player.Info.CmCount() - 1;
  return {};
}

UserResponse PlayByZeroCredit(CallContext& context) {
  const ItemModel* ticket = ItemMap.Find(ItemConst::PlaySubscription);
  if (!ticket || context.Int("item_id") != ticket->ItemId || !context.Has(ticket->ItemId, 1))
    return context.Refuse(Status::NotMatchCondition);
  UserCredit credit = CreditsNow(context.Player);
  if (!credit.MayPlayFree()) return context.Refuse(Status::NotMatchCondition);
  credit.SubscriptionItemId = ticket->ItemId;
  credit.FinishDate = FormatDate(Now() + std::chrono::seconds(ticket->Value), ServerDateFormat);
  context.Player.Info.UserCreditSet = credit;
  return {.Items = context.Spend(ticket->ItemId, 1)};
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
