#include "game/gacha/show/gacha_result_view.h"

#include <algorithm>
#include <cmath>

#include "game/assets/sound_manager.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/gui/ui_effect_manager.h"
#include "game/master/picture_addresses.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/user_manager.h"

namespace {

constexpr int Columns = 5;
constexpr float CardWidth = 188, CardHeight = 251, PitchX = 208, PitchY = 272, SingleSize = 1.6f;
constexpr float DealSeconds = 0.3f, DealPause = 0.05f;

Point SizeOfCard(float size) { return {std::round(CardWidth * size), std::round(CardHeight * size)}; }

std::string PictureOf(const CharacterCardModel& card) {
  return GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity) + "@small";
}

}  // namespace

// ---- GachaResultIcon

void GachaResultIcon::Fill(const GachaResultModel& prize, UserCharacterPtr card) {
  const bool isCard = IsCard(prize.ContentType);
  item.Show(!isCard);
  itemName.Show(!isCard);
  newMark.Show(isCard && prize.IsNew());
  if (isCard) {
    SetCharacter(card);
    LoadIconImage(PictureOf(card->CharacterCardMaster()));
    shine.Show(card->Rarity() == CharacterEnums::Rarity::SRPlus);
  } else {
    shine.Hide();
    item.Fill(prize, true);
    itemName.Set(DefineShortNameFrom(prize.ContentType, prize.ContentId));
  }
}

bool GachaResultIcon::IsGreat() const {
  return UserCharacter() && UserCharacter()->Rarity() >= CharacterEnums::Rarity::SR;
}

void GachaResultIcon::Sparkle() {
  if (!IsGreat()) return;
  const bool isPlus = UserCharacter()->Rarity() == CharacterEnums::Rarity::SRPlus;
  App::Get<UIEffectManager>().Stay(isPlus ? UIEffects::IconkiraSRPlus : UIEffects::IconkiraSR, *this);
}

// ---- GachaResultView

void GachaResultView::Created() { rightWing.Motion.Scale = {-1, 1}; }

void GachaResultView::Shown() { App::Get<UIEffectManager>().DisplayAll(); }
void GachaResultView::Hidden() { App::Get<UIEffectManager>().HideAll(); }

void GachaResultView::Prepare(const GachaPlayResponse& draw) {
  auto& pictures = App::Get<Pictures>();
  const float size = draw.Prizes.size() == 1 ? SingleSize : 1;
  const Rect room = App::Current().Root().Box();
  _ready = {pictures.Load("gacha/backdrop/results", Point{room.W, room.H}),
            pictures.Load("gacha/wing", Point{132, room.H}), pictures.Load("gacha/valance", Point{room.W, 66}),
            pictures.Load("ui/button/secondary", Point{236, 78}), pictures.Load("ui/draw/primary", Point{464, 94})};
  for (const GachaResultModel& prize : draw.Prizes) {
    const CharacterCardModel* card = IsCard(prize.ContentType) ? CharacterCardMap.Find(prize.ContentId) : nullptr;
    if (card) _ready.push_back(pictures.Load(PictureOf(*card), SizeOfCard(size)));
  }
}

void GachaResultView::UpdateView(const GachaPlayResponse& draw, const GachaProductModel& drawn,
                                 std::optional<GachaProductModel> again) {
  App::Get<UIEffectManager>().ClearAll();
  for (Node* old : std::vector(icons.Children())) old->Destroy();
  _icons.clear();
  const int count = int(draw.Prizes.size());
  for (int i = 0; i < count; ++i) {
    const GachaResultModel& prize = draw.Prizes[std::size_t(i)];
    // Cards that went to the present box are not among the player's cards. Their icons use the master data.
    UserCharacterPtr card;
    if (draw.Characters) card = FindBy(draw.Characters->Added, &UserCharacterModel::CharacterCardId, prize.ContentId);
    auto& icon = icons.Add<GachaResultIcon>();
    if (!card && IsCard(prize.ContentType)) icon.SetCharacter(CharacterCardMap.OrFirst(prize.ContentId));
    icon.Fill(prize, card ? card : icon.UserCharacter());
    Place(icon, i, count);
    _icons.push_back(icon);
  }
  _product = std::move(again);
  productButton.Show(_product.has_value());
  if (_product) productButton.SetView(*_product);
  gems.Show(_product && _product->TakesGems());
  freeHolding.Show(_product && _product->ResourceId != ItemConst::PaidGemId);
  ticket.Show(_product && _product->TakesTicket());
  medals.Show(drawn.MedalCount > 0);
  medals.Set("at", _product ? "157 608" : "533 608");  // above the player's gems or tickets, or above the only button
  if (drawn.MedalCount > 0)
    medals.Set(Format("{0}を{1}枚もらいました", DefineNameFrom(ContentType::Item, drawn.MedalId), drawn.MedalCount));
  _dealing = Deal();
}

// Centred rows of five. A single card is larger.
void GachaResultView::Place(GachaResultIcon& icon, int index, int count) {
  const int rows = (count + Columns - 1) / Columns, row = index / Columns;
  const int inRow = std::min(Columns, count - row * Columns);
  const float size = count == 1 ? SingleSize : rows > 2 ? 2.0f / float(rows) : 1;
  const float x = (float(index % Columns) - float(inRow - 1) / 2) * PitchX * size;
  const float y = (float(row) - float(rows - 1) / 2) * PitchY * size;
  icon.Set("align", "center");
  const Point box = SizeOfCard(size);
  icon.Set("size", Format("{0} {1}", int(box.X), int(box.Y)));
  icon.Set("at", Format("{0} {1}", int(x), int(y)));
}

void GachaResultView::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (!_product) return;
  paidGems.Set(ToCurrencyString(user.PaidGem()));
  freeGems.Set(ToCurrencyString(user.FreeGem()));
  if (!_product->TakesTicket()) return;
  ticketName.Set(DefineNameFrom(ContentType::Item, _product->ResourceId));
  ticketCount.Set(ToCurrencyString(Owned(_product->ResourceId)));
  ticketImage.Load(ContentPicture(ContentType::Item, _product->ResourceId));
}

Task<> GachaResultView::Dealt() {
  co_await Until([this] { return !_dealing.Running(); });
}

// Deals the cards, the rare ones last. The buttons appear afterwards, since they lie where the player has just tapped
// through the cards.
Task<> GachaResultView::Deal() {
  buttons.Hide();
  std::vector<Ref<GachaResultIcon>> order = _icons;
  std::ranges::stable_partition(order, [](const auto& icon) { return !icon->IsGreat(); });
  for (const auto& icon : order) icon->Motion.Alpha = 0;
  for (const auto& icon : order) {
    if (icon->IsGreat()) co_await Seconds(0.12f);
    icon->ToBack();
    App::Get<SoundManager>().PlaySe(icon->IsGreat() ? SeType::MISSION : SeType::TURN);
    Run(icon->Come());
    co_await Seconds(DealPause);
  }
  co_await Seconds(DealSeconds);
  buttons.Show();
  for (const auto& icon : _icons) icon->Sparkle();
}

Task<> GachaResultIcon::Come() {
  Motion.Alpha = 1;
  co_await Tween(DealSeconds, Ease::OutCubic, [this](float part) {
    Motion.Offset.Y = 520 * (1 - part);
    Motion.Turn = 14 * (1 - part);
  });
  if (IsGreat()) App::Get<UIEffectManager>().Run(App::Get<UIEffectManager>().Play(UIEffects::MissionStar, this));
}
