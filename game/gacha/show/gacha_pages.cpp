#include "game/gacha/show/gacha_pages.h"

#include <algorithm>

#include "engine/scene/app.h"
#include "engine/scene/touch_router.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/master/picture_addresses.h"

namespace {

constexpr int Opponent = 3001, OtherOpponent = 1011;
constexpr float RestSteps = 30, PatienceForPictures = 2.5f, TurnDistance = 90, SlideWidth = 720;

std::string CardPicture(const CharacterCardModel& card) {
  return GetCharacterCardAddress(card.CharacterAppearanceId, card.Rarity);
}

}  // namespace

// ---- GachaOverdriveView

void GachaOverdriveView::LoadCharacter(const CharacterCardModel& card) {
  Dispose();
  _move = StagingOf(card.OverdriveAttackId);
  _appearance = card.CharacterAppearanceId;
  if (_move) Start();
}

void GachaOverdriveView::Dispose() {
  _move = nullptr;
  _isReady = false;
  _waited = 0;
  staging.Motion.Alpha = 0;
}

void GachaOverdriveView::Start() {
  staging.Prepare({.Move = _move,
                   .Me = ActorOf(_appearance),
                   .Foe = ActorOf(_appearance == Opponent ? OtherOpponent : Opponent),
                   .Background = "bg_ing_bt_00101",
                   .Player = "ホシ",
                   .IsSilent = true});
  const bool hasCall = std::ranges::count(_move->Cues, StageWord::Call, &StageCue::Word) > 0;
  _step = hasCall ? -CutInSteps : 0;
}

// Starts when the pictures are ready.
void GachaOverdriveView::Frame(float seconds) {
  if (!_move) return;
  _waited += seconds;
  if (!_isReady && _waited > 0.2f) _isReady = !App::Get<Pictures>().Busy() || _waited > PatienceForPictures;
  if (!_isReady) return staging.Play(_step);
  staging.Motion.Alpha = std::min(1.0f, staging.Motion.Alpha + seconds * 4);
  _step += seconds * StepsASecond;
  if (_step > float(_move->Length) + RestSteps) Start();
  staging.Play(std::min(_step, float(_move->Length)));
}

// ---- GachaPickupCardView

void GachaPickupCardView::ShowAppeal(const GachaModel& gacha) {
  const std::string address = Format("image_gacha_{0}", gacha.GachaId);
  const bool hasPicture = !App::Get<AssetManager>().FileOf(address).empty();
  typeCardRoot.Hide();
  typeAppealImageRoot.Show();
  Stop();
  appeal.Load(hasPicture ? address : "");
  // The last image is drawn in front: it shows the first card.
  for (std::size_t i = 0; i < fan.size(); ++i) {
    const std::size_t card = fan.size() - 1 - i;
    const bool isThere = !hasPicture && card < gacha.DisplayCardGroup.size();
    fan[i].Show(isThere);
    if (isThere) fan[i].Load(CardPicture(CharacterCardMap.OrFirst(gacha.DisplayCardGroup[card])));
  }
}

void GachaPickupCardView::ShowCard(const CharacterCardModel& card) {
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
  const StagedMove* overdriveMove = StagingOf(card.OverdriveAttackId);
  typeAppealImageRoot.Hide();
  typeCardRoot.Show();
  cardImage.Load(CardPicture(card));
  nickNameText.Set(look.NickName);
  nameText.Set(look.CardName);
  stage.Show(overdriveMove != nullptr);
  overdriveName.Set(overdriveMove ? Format("必殺技「{0}」", overdriveMove->Name) : "");
  overdrive.LoadCharacter(card);
}

// ---- GachaContentListView

void GachaContentListView::Created() {
  arrowLButton.OnClick([this] { TurnBy(-1); });
  arrowRButton.OnClick([this] { TurnBy(1); });
}

void GachaContentListView::Setup(const GachaModel& gacha) {
  _gacha = gacha;
  // Leaves out cards that are missing in the master data.
  std::erase_if(_gacha.DisplayCardGroup, [](int card) { return !CharacterCardMap.Find(card); });
  Index() = std::clamp(Index(), 0, Count() - 1);
  arrowLButton.Show(Count() > 1);
  arrowRButton.Show(Count() > 1);
  _rested = 0;
  _slide.End();
  Fill(pages[_front]);
  Settle();
}

int GachaContentListView::CardInView() const {
  const auto found = _places.find(_gacha.GachaId);
  const int index = found == _places.end() ? 0 : found->second;
  return index > 0 ? _gacha.DisplayCardGroup[std::size_t(index) - 1] : 0;
}

void GachaContentListView::Fill(GachaPickupCardView& page) {
  const int card = CardInView(), featured = Count() - 1;
  if (const CharacterCardModel* row = CharacterCardMap.Find(card))
    page.ShowCard(*row);
  else
    page.ShowAppeal(_gacha);
  place.Show(featured > 0);
  const std::string_view heading = _gacha.IsPickup ? "ピックアップ" : "登場カードの例";
  placeText.Set(card ? Format("{0} {1} / {2}", heading, Index(), featured) : Format("{0} {1}枚", heading, featured));
}

// Ends the slide: shows the front page only.
void GachaContentListView::Settle() {
  for (std::size_t i = 0; i < pages.size(); ++i) {
    pages[i].Motion = {};
    pages[i].Show(i == _front);
    if (i != _front) pages[i].Stop();
  }
}

void GachaContentListView::TurnBy(int way) {
  _rested = 0;
  if (Count() < 2) return;
  Index() = (Index() + way + Count()) % Count();
  _slide = Slide(way);
}

Task<> GachaContentListView::Slide(int way) {
  const float from = pages[_front].Motion.Offset.X;
  Settle();
  GachaPickupCardView& leaving = pages[_front];
  _front = 1 - _front;
  GachaPickupCardView& coming = pages[_front];
  Fill(coming);
  coming.Show();
  const float side = float(way) * SlideWidth;
  co_await Tween(0.35f, Ease::OutCubic, [&leaving, &coming, side, from](float part) {
    leaving.Motion.Offset.X = std::lerp(from, -side, part);
    leaving.Motion.Alpha = 1 - part;
    coming.Motion.Offset.X = (1 - part) * side;
    coming.Motion.Alpha = part;
  });
  Settle();
}

void GachaContentListView::Frame(float seconds) {
  _rested += seconds;
  if (_rested >= AutoScrollSeconds && !App::Get<TouchRouter>().IsTouched())
    TurnBy(1);  // not while the player touches the screen
}

void GachaContentListView::Dragged(const Touch& touch) {
  _rested = 0;
  if (Count() < 2) return;
  if (_slide.Running()) {  // a drag ends the slide that was running
    _slide.End();
    Settle();
  }
  pages[_front].Motion.Offset.X = touch.At.X - touch.Start.X;
}

void GachaContentListView::DragEnded(const Touch& touch) {
  const float way = touch.At.X - touch.Start.X;
  if (std::abs(way) < TurnDistance || Count() < 2) return Settle();
  App::Get<SoundManager>().PlaySe(SeType::SLIDE);
  TurnBy(way < 0 ? 1 : -1);
}

void GachaContentListView::Released(const Touch&, bool tapped) {
  if (tapped && Count() > 1) CardTapped.Raise(CardInView() ? CardInView() : _gacha.DisplayCardGroup.front());
}
