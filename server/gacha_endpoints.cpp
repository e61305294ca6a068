// Drawing cards: which draws are open, and the draw itself.
#include <algorithm>

#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/enums/tutorial_enums.h"
#include "game/gacha/gacha_records.h"
#include "game/master/rarity.h"
#include "server/gacha.h"
#include "server/gifts.h"

namespace {

using CharacterEnums::Rarity;

constexpr int HalfTicket = 4006;  // the medal that comes with every drawn card

struct DrawnWare {
  RECORD((int, WareId, "ware"), (int, Count, "count"), (std::string, Date, "date"))  // Date: of the last draw
};
// The player's draws so far.
struct DrawHistory {
  RECORD((std::vector<int>, SeenGachas, "seen"), (std::vector<DrawnWare>, Wares, "wares"))
};
constexpr Kind<DrawHistory> DrawHistories{"gacha"};  // by the player's id

const ServerTimer& Timer() { return App::Get<ServerTimer>(); }

DrawHistory HistoryOf(CallContext& context) {
  const auto known = context.World.Read(DrawHistories, context.Player.UserId);
  return known ? *known : DrawHistory();
}

DrawHistory& EditHistory(CallContext& context) {
  return *context.World.EditOrAdd(DrawHistories, context.Player.UserId);
}

// How often the player has bought this draw in the current day or month.
int TimesDrawn(const DrawHistory& history, const GachaWare& ware) {
  const DrawnWare* drawn = FindBy(history.Wares, &DrawnWare::WareId, ware.Id);
  if (!drawn) return 0;
  const DateTime last = Timer().Parse(drawn->Date);
  const bool isOver =
      (ware.Per == "day" && !Timer().IsToday(last)) || (ware.Per == "month" && !Timer().IsSameMonth(last));
  return isOver ? 0 : drawn->Count;
}

bool IsUsedUp(const DrawHistory& history, const GachaWare& ware) {
  return ware.Times > 0 && TimesDrawn(history, ware) >= ware.Times;
}

// Draws in steps start again each month.
bool IsFromLastMonth(const DrawHistory& history, const GachaRow& gacha) {
  return std::ranges::any_of(history.Wares, [&](const DrawnWare& drawn) {
    return FindBy(gacha.Wares, &GachaWare::Id, drawn.WareId) && !Timer().IsSameMonth(Timer().Parse(drawn.Date));
  });
}

// ---- when a gacha is open

using std::chrono::year_month_day;
year_month_day Today() { return year_month_day(DayOf(Now())); }

// Gachas that take turns are open for half a month each.
bool HasItsTurn(const GachaRow& gacha) {
  std::vector<int> inTurn;
  for (const GachaRow& one : GachaRows()) {
    if (one.Opens == "turn") inTurn.push_back(one.GachaId);
  }
  const year_month_day today = Today();
  const int halves = int(today.year()) * 24 + int(unsigned(today.month())) * 2 + (unsigned(today.day()) > 15 ? 1 : 0);
  return inTurn[std::size_t(halves) % inTurn.size()] == gacha.GachaId;
}

bool IsOpen(const DrawHistory& history, const GachaRow& gacha) {
  if (gacha.Opens == "turn" && !HasItsTurn(gacha)) return false;
  const bool comesToAnEnd = gacha.Opens == "newcomer" || gacha.Opens == "steps";
  return !comesToAnEnd || !std::ranges::all_of(gacha.Wares, [&](const auto& ware) { return IsUsedUp(history, ware); });
}

std::string CloseDateOf(const GachaRow& gacha) {
  if (gacha.Opens != "turn" && gacha.Opens != "steps") return "";
  const year_month_day today = Today();
  const auto last = gacha.Opens == "turn" && unsigned(today.day()) <= 15
                        ? std::chrono::local_days(today.year() / today.month() / 15)
                        : std::chrono::local_days(today.year() / today.month() / std::chrono::last);
  return FormatDate(DateTime(last) + std::chrono::days(1) - std::chrono::seconds(1), ServerDateFormat);
}

// ---- what the client shows

GachaProductModel ProductOf(const DrawHistory& history, const GachaRow& gacha, const GachaWare& ware) {
  GachaProductModel product;
  product.GachaProductId = ware.Id;
  product.GachaAppealText = ware.Appeal;
  product.CostType = GachaEnums::CostType::Fixed;
  product.ResourceId = ware.Resource;
  product.Cost = ware.Cost;
  product.Amount = ware.Cards;
  product.MedalId = ware.Medals > 0 ? HalfTicket : 0;
  product.MedalCount = ware.Medals * ware.Cards;
  product.AssuranceRarity = int(ware.Sure);
  product.AssuranceAmount = ware.Sure == Rarity::None ? 0 : 1;
  if (gacha.Opens == "steps") {
    product.StepId = int(&ware - gacha.Wares.data()) + 1;
    product.MaxStepId = int(gacha.Wares.size());
  } else if (ware.Times > 0) {
    product.RemainCount = std::max(0, ware.Times - TimesDrawn(history, ware));
  }
  return product;
}

// The client shows one draw of a single card: the first that the player can afford, else the last.
const GachaWare* SingleDraw(CallContext& context, const DrawHistory& history, const GachaRow& gacha) {
  const GachaWare* single = nullptr;
  for (const GachaWare& ware : gacha.Wares) {
    if (ware.Cards != 1) continue;
    single = &ware;
    const bool canPay = ware.Cost < 1 || Owned(context.Player, {ContentType::Item, ware.Resource, 1}) >= ware.Cost;
    if (canPay && !IsUsedUp(history, ware)) break;
  }
  return single;
}

GachaModel ShowTo(CallContext& context, const DrawHistory& history, const GachaRow& gacha) {
  GachaModel model;
  model.GachaId = gacha.GachaId;
  model.Name = gacha.Name;
  model.Detail = gacha.Detail;
  model.ProbabilityDisplay = 1;
  model.IsPickup = gacha.Shown.empty() && !gacha.Hosts.empty();
  model.DisplayCardGroup = model.IsPickup ? gacha.Hosts : gacha.Shown;
  model.CloseDate = CloseDateOf(gacha);
  for (std::size_t i = 0; i < gacha.Rates.size() && i < std::size(RatedRarities); ++i) {
    if (gacha.Rates[i] > 0) model.Rates.push_back({RatedRarities[i], gacha.Rates[i] * 100});
  }
  const GachaWare* single = SingleDraw(context, history, gacha);
  for (const GachaWare& ware : gacha.Wares) {
    if (ware.Cards == 1 && &ware != single) continue;
    const bool isStepDone = gacha.Opens == "steps" && IsUsedUp(history, ware);
    if (isStepDone) continue;
    model.Products.push_back(ProductOf(history, gacha, ware));
    if (gacha.Opens == "steps") break;
  }
  return model;
}

void TellNew(CallContext& context, UserResponse& answer) { OrNew(answer.UserNotice).GachaIds = NewGachas(context); }

void MarkSeen(CallContext& context, int gachaId) {
  DrawHistory& history = EditHistory(context);
  const auto& rows = GachaRows();
  if (std::ranges::count(history.SeenGachas, gachaId) == 0) history.SeenGachas.push_back(gachaId);
  // A gacha that has closed counts as new when it opens again.
  std::erase_if(history.SeenGachas, [&](int seen) {
    const GachaRow* gacha = FindBy(rows, &GachaRow::GachaId, seen);
    return !gacha || !IsOpen(history, *gacha);
  });
}

GachaListResponse List(CallContext& context) {
  const DrawHistory history = HistoryOf(context);
  GachaListResponse answer;
  for (const GachaRow& gacha : GachaRows()) {
    if (IsOpen(history, gacha)) answer.PlayableList.push_back(ShowTo(context, history, gacha));
  }
  TellNew(context, answer);
  // The client shows the first one at once and reports only the others as seen.
  if (!answer.PlayableList.empty()) MarkSeen(context, answer.PlayableList.front().GachaId);
  return answer;
}

UserResponse Read(CallContext& context) {
  const auto ids = context.Ints("gachaIds");
  if (!ids) return context.Refuse(Status::GACHA_INVALID_PARAMETER);
  for (const int id : *ids) MarkSeen(context, id);
  UserResponse answer;
  TellNew(context, answer);
  return answer;
}

// ---- a draw

// Cards without room go into the present box.
void Hand(CallContext& context, int cardId, GachaPlayResponse& answer) {
  const auto& known = context.Player.Library.LibraryCharacters;
  GachaResultModel prize{{ContentType::Card, cardId, 1}};
  prize.New = std::ranges::count(known, cardId, &UserLibraryCharacter::CharacterCardId) == 0;
  if (!Give(context, prize, answer))
    SendPresent(context.Player, prize, "カードがいっぱいで、ガチャで受け取れなかったカードです");
  answer.Prizes.push_back(prize);
}

void Count(CallContext& context, const GachaWare& ware) {
  DrawHistory& history = EditHistory(context);
  const int times = TimesDrawn(history, ware);
  std::erase_if(history.Wares, [&](const DrawnWare& one) { return one.WareId == ware.Id; });
  history.Wares.push_back({ware.Id, times + 1, ServerDate()});
}

GachaPlayResponse Play(CallContext& context) {
  const auto refuse = [&](int status) { return context.Refuse(status); };
  const GachaRow* gacha = FindBy(GachaRows(), &GachaRow::GachaId, context.Int("gacha_id"));
  const GachaWare* ware = gacha ? FindBy(gacha->Wares, &GachaWare::Id, context.Int("gacha_product_id")) : nullptr;
  if (!ware) return refuse(Status::GACHA_INVALID_PARAMETER);
  const DrawHistory history = HistoryOf(context);
  // With a wrong system clock there may be no cards yet.
  if (!IsOpen(history, *gacha) || ChancesOf(*gacha).empty()) return refuse(Status::GACHA_EXPIRED);
  const auto offered = ShowTo(context, history, *gacha).Products;
  const bool isNextStep = gacha->Opens != "steps" || offered.front().GachaProductId == ware->Id;
  if (!isNextStep && IsFromLastMonth(history, *gacha)) return refuse(Status::GACHA_EXPIRED);
  if (!isNextStep || IsUsedUp(history, *ware)) return refuse(Status::GACHA_FAILED_CONVERT_CONTEXT);
  const Account& player = context.Player;
  if (std::ssize(player.Characters) >= Owned(player, {ContentType::CardFrame}))
    return refuse(Status::GACHA_FAILED_PLAY);

  GachaPlayResponse answer;
  if (ware->Cost > 0 && !Pay(context, {ContentType::Item, ware->Resource, ware->Cost}, answer))
    return refuse(ware->Resource == ItemConst::FreeGemId || ware->Resource == ItemConst::PaidGemId
                      ? Status::NotEnoughGems
                      : Status::NotEnoughItem);
  Count(context, *ware);
  for (const int card : DrawCards(*gacha, *ware)) Hand(context, card, answer);
  if (ware->Medals > 0) Give(context, {ContentType::Item, HalfTicket, ware->Medals * ware->Cards}, answer);
  for (const ContentContextModel& bonus : ware->Bonus) {
    if (Give(context, bonus, answer)) answer.BonusPrizes.push_back(bonus);
  }
  const DrawHistory now = HistoryOf(context);
  if (IsOpen(now, *gacha)) answer.Gacha = ShowTo(context, now, *gacha);
  answer.UserNotice = NoticesOf(context.Player);
  TellNew(context, answer);
  int& step = context.Player.Info.TutorialStep;
  if (step == TutorialConst::NameEdit && gacha->GachaId == GachaConst::TutorialGachaId) step = TutorialConst::Drawn;
  return answer;
}

}  // namespace

std::vector<int> NewGachas(CallContext& context) {
  const DrawHistory history = HistoryOf(context);
  std::vector<int> ids;
  for (const GachaRow& gacha : GachaRows()) {
    if (IsOpen(history, gacha) && std::ranges::count(history.SeenGachas, gacha.GachaId) == 0)
      ids.push_back(gacha.GachaId);
  }
  return ids;
}

int DrawsLeft(CallContext& context, int wareId) {
  const DrawHistory history = HistoryOf(context);
  for (const GachaRow& gacha : GachaRows()) {
    const GachaWare* ware = FindBy(gacha.Wares, &GachaWare::Id, wareId);
    if (ware) return ware->Times > 0 ? std::max(0, ware->Times - TimesDrawn(history, *ware)) : -1;
  }
  return 0;
}

void AddGachaEndpoints(Endpoints& endpoints) {
  endpoints["gacha/list"] = Answers<List>();
  endpoints["gacha/read"] = Answers<Read>();
  endpoints["gacha/play"] = Answers<Play>();
}
