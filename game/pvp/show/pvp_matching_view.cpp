#include "game/pvp/show/pvp_matching_view.h"

#include <cmath>

#include "engine/device/random.h"
#include "game/assets/sound_manager.h"
#include "game/battle/battle_screen.h"
#include "game/core/constants.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/deck_manager.h"
#include "game/gui/dialogs.h"
#include "game/master/consts.h"
#include "game/player/user_manager.h"
#include "game/pvp/npc_match.h"
#include "game/pvp/show/match_entry.h"
#include "game/pvp/show/start_match.h"

using MiscEnums::LeagueType;

namespace {

constexpr int SecondsToChoose = 30;
constexpr float SecondsToSee = 1.5f;   // the opponent, before the team covers it
constexpr int UnknownOpponent = 1101;  // the doll whose outline is shown during the search
constexpr Color Silhouette = Color::Hex(0x1A1433);

const UserModel& User() { return App::Get<UserManager>().GetUser(); }

const UserCharacterModel* FavoriteOf(const PvpParticipants& side) {
  if (side.FavoriteCharacter) return side.FavoriteCharacter.get();
  return side.OrganizableCharacters.empty() ? nullptr : side.OrganizableCharacters.front().get();
}

std::string GroundOf(const UserCharacterModel* card) {
  return card ? Format("{0}/{1}", int(card->Attribute()), card->CharacterMaster().CharacterId) : "0/0";
}

std::vector<std::string> SomeOf(const PvpParticipants& side) {
  std::vector<std::string> left, some;
  for (const auto& card : side.OrganizableCharacters) left.push_back(card->ObjectCd);
  while (!left.empty() && some.size() < FightersOfSide) {
    const auto next = left.begin() + RandomInt(0, int(left.size()) - 1);
    some.push_back(*next);
    left.erase(next);
  }
  return some;
}

}  // namespace

void PvpMatchingView::Created() {
  for (OrbelButton* button : {&leaveButton, &formationView.leaveButton}) button->OnClick([this] { Leave(); });
}

void PvpMatchingView::Frame(float seconds) {
  constexpr float Sway = 3, Speed = 2.4f;
  _age += seconds;
  dolls[1].Motion.Turn = _isLooking ? Sway * std::sin(_age * Speed) : 0;
}

Task<bool> PvpMatchingView::Open(LeagueType league, int rank) {
  PvpParticipants self = PvpParticipants::CreateFrom(User(), league);
  self.Rank = rank;
  Begin(std::move(self), "対戦相手をさがしています");
  _start.PvpMode = MiscEnums::PvpMode::League;
  _start.LeagueType = league;
  _start.DeckId = App::Get<DeckManager>().GetDeckIdForLeague(league);
  return Finish(Look(league, 0));
}

Task<bool> PvpMatchingView::OpenBattleShip(int battleShipId, int rank) {
  Begin(PvpParticipants::CreateFrom(User(), rank), "対戦相手をさがしています");
  _start.PvpMode = MiscEnums::PvpMode::League;
  _start.BattleShipId = battleShipId;
  _start.Background = "bg_ing_bt_02101";
  const auto deck = User().GetBattleShipDeck();
  _start.DeckId = deck ? deck->DeckId : 0;
  return Finish(Look(LeagueType::None, battleShipId));
}

Task<bool> PvpMatchingView::OpenWithConnect(PvpMatchingResponse found) {
  PvpParticipants self = PvpParticipants::CreateFrom(User(), ExhibitionCards(true));
  self.League = PvpParticipants::CreateFrom(User(), LeagueType::ALeague).League;  // the grade that other players see
  Begin(std::move(self), "対戦相手を待っています");
  _start.PvpMode = MiscEnums::PvpMode::Exhibition;
  room.Show();
  roomNumber.Set(found.DisplayRoomId);
  return Finish(MeetFriend(std::move(found)));
}

void PvpMatchingView::Begin(PvpParticipants player, std::string text) {
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  _room = nullptr;
  _start = {.UserCd = player.UserCd};
  _hasBegun = false;
  _isLooking = true;
  const UserCharacterModel* favorite = FavoriteOf(player);
  ground.Load(Format("versus/{0}/0/0", GroundOf(favorite)));
  if (favorite) {
    dolls[0].Load(favorite->CharacterCardMaster().CharacterAppearanceId);
    playerFavorite.SetCharacter(*favorite);
  }
  dolls[0].Play("wait");
  dolls[1].Load(UnknownOpponent);
  dolls[1].Play("wait");
  dolls[1].Light = Silhouette;
  matchingText.Set(std::move(text));
  playerInfo.SetParticipant(player);
  for (Node* node : std::initializer_list<Node*>{&opponentInfo, &opponentFavorite, &time, &room, &versusLogo, &thunder,
                                                 &formationView})
    node->Hide();
}

Task<bool> PvpMatchingView::Finish(Task<> match) {
  Show();
  UpdateHeader();
  App::Get<SoundManager>().PlayBgm(std::string(BGM_LEAGUE_MATCHING));
  co_await First(std::move(match), Left());
  _leaveGuard.reset();
  _room = nullptr;
  if (_hasBegun) co_await Until([] { return FrontScene() == SceneNames::InGame; });
  Hide();
  if (!_hasBegun) UpdateHeader();
  co_return _hasBegun;
}

Task<> PvpMatchingView::Left() { co_await _left.Next(); }

void PvpMatchingView::Leave() {
  if (!_hasBegun) Run(AskToLeave());
}

// The time to choose goes on while the player is asked.
Task<> PvpMatchingView::AskToLeave() {
  if (co_await App::Get<LeaveGuards>().MayLeave()) _left.Raise();
}

Task<> PvpMatchingView::Look(LeagueType league, int battleShipId) {
  MatchingAnswer answer;
  do {
    answer = co_await StartMatching(league, battleShipId);
    if (answer.Is == MatchingAnswer::Matched && co_await Meet(answer.Room)) co_return;
  } while (answer.Is == MatchingAnswer::Matched);
  if (answer.Is == MatchingAnswer::Timeout)
    co_await MeetResident(answer.Iv, answer.Transaction);
  else if (co_await IsOpenForMatches(league, battleShipId))  // it may have closed during the search
    co_await Tell("通信エラー", "対戦サーバーに接続できませんでした");
}

Task<> PvpMatchingView::MeetFriend(PvpMatchingResponse found) { co_await Meet(std::move(found)); }

// Both machines use the data of both sides that the room sends.
Task<bool> PvpMatchingView::Meet(PvpMatchingResponse found) {
  _start.RoomId = found.RoomId;
  _start.PvpBattleType = MiscEnums::PvpBattleType::Online;
  _room = std::make_shared<RTSocket>(found, _start.DeckId);
  if (co_await First(MeetPlayer(), ConnectionLost()) == 0) co_return true;
  const bool isLeague = _start.PvpMode == MiscEnums::PvpMode::League,
             isLeft = _room->Lost.Get() == Room::Loss::Opponent;
  if (isLeague && isLeft && _room->State.Get() < RTState::Joined) co_return false;
  _countDown.End();
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  co_await Tell("通信エラー", _room->Lost.Get() == Room::Loss::Line ? "サーバーとの通信が切断されました"
                                                                    : "対戦相手との通信が切断されました");
  co_return true;
}

Task<> PvpMatchingView::ConnectionLost() {
  co_await Until([this] { return _room->Lost.Get() != Room::Loss::None; });
}

Task<> PvpMatchingView::MeetPlayer() {
  co_await Until([this] { return _room->State.Get() >= RTState::Joined; });
  PvpParticipants player = _room->Player, opponent = _room->Opponent;
  player.Setup();
  opponent.Setup();
  // A match that is left before both are ready does not count.
  _leaveGuard.emplace("出場選び", "いまやめると、この対戦は流れます。", "選びに戻る");
  const auto chosen = co_await Choose(player, opponent);
  matchingText.Set("相手の準備を待っています");
  _room->Select(chosen);
  co_await Until([this] { return _room->State.Get() >= RTState::Loading; });
  _start.Room = _room;
  Fight(std::move(player), chosen, std::move(opponent), _room->OpponentChoice);
}

Task<> PvpMatchingView::MeetResident(std::string iv, std::string transaction) {
  _leaveGuard.emplace("出場選び", "いまやめると負けになり、\nクレジットも戻りません。", "選びに戻る");
  auto match = co_await RequestNPCBattleStart(_start.BattleShipId == 0, std::move(iv), std::move(transaction));
  if (!match) co_return;
  _start.RoomId = match->RoomId;
  _start.PvpBattleType = MiscEnums::PvpBattleType::Offline;
  _start.EnemyAILevelId = ConstOr("league_ai_level_id", 1);
  PvpParticipants player = std::move(match->Player), opponent = std::move(match->Enemy);
  if (!player.League) player.League = UserLeagueModel{.LeagueType = _start.LeagueType};
  if (!opponent.League) opponent.League = player.League;
  player.Setup();
  opponent.Setup();
  const auto rivals = opponent.SelectCharacterCds.empty() ? SomeOf(opponent) : opponent.SelectCharacterCds;
  opponent.OrganizableCharacters = opponent.Chosen(rivals);  // no other card can fight
  const auto chosen = co_await Choose(player, opponent);
  Fight(std::move(player), chosen, std::move(opponent), rivals);
}

Task<PvpMatchingView::Codes> PvpMatchingView::Choose(PvpParticipants player, PvpParticipants opponent) {
  if (_start.LeagueType != LeagueType::None) player.Limit(_start.LeagueType);
  _countDown = CountDown();
  playerInfo.SetParticipant(player);
  co_await ShowOpponent(opponent);
  co_await Seconds(SecondsToSee);
  formationView.ShowOpponent(opponent);
  formationView.leaveButton.Show(_start.PvpMode == MiscEnums::PvpMode::Exhibition);
  co_return co_await formationView.Choose(std::move(player), _start.EventLeague());
}

// The outline turns round and becomes the opponent's doll; lightning strikes between the two.
Task<> PvpMatchingView::ShowOpponent(PvpParticipants opponent) {
  constexpr float Turn = 0.125f, Strike = 0.12f, Pop = 0.25f, Slide = 0.25f;
  _isLooking = false;
  room.Hide();
  matchingText.Set("対戦相手が見つかった！");
  FighterView& doll = dolls[1];
  const UserCharacterModel* favorite = FavoriteOf(opponent);
  const int appearance = favorite ? favorite->CharacterCardMaster().CharacterAppearanceId : 0;
  const DollPictures held = favorite ? LoadDoll(appearance, doll.Size) : DollPictures();  // drawn while it turns
  co_await doll.Tween(Turn, Ease::InQuad, [&doll](float part) { doll.Motion.Scale.X = 1 - part; });
  if (favorite) {
    doll.Load(appearance);
    opponentFavorite.SetCharacter(*favorite);
  }
  doll.Light = {};
  ground.Load(ground.Address().substr(0, ground.Address().size() - 3) + GroundOf(favorite));
  co_await doll.Tween(Turn, Ease::OutQuad, [&doll](float part) { doll.Motion.Scale.X = part; });
  thunder.Motion.Pivot = {0.5f, 0};
  thunder.Show();
  co_await thunder.Tween(Strike, Ease::Linear, [this](float part) { thunder.Motion.Scale.Y = part; });
  versusLogo.Show();
  versusLogo.Motion.Scale = {};
  co_await versusLogo.ScaleTo(1, Pop, Ease::OutBack);
  opponentInfo.SetParticipant(opponent);
  time.Show();
  co_await opponentInfo.Tween(Slide, Ease::OutQuad, [this](float part) {
    opponentInfo.Motion.Offset = {(1 - part) * playerInfo.Box().W, 0};  // its own width is not known yet
  });
}

// Counts by the real clock, as the room does, so that a slow machine has no more time.
Task<> PvpMatchingView::CountDown() {
  const double end = App::Current().Now() + SecondsToChoose;
  for (int left = SecondsToChoose;; left = std::max(0, int(std::ceil(end - App::Current().Now())))) {
    remainTimeText.Set(std::to_string(left));
    formationView.formationRemainTimeText.Set(std::to_string(left));
    if (left == 0) break;
    co_await Until([next = end - left + 1] { return App::Current().Now() >= next; });
  }
  formationView.ForceSelect();
}

void PvpMatchingView::Fight(PvpParticipants player, const Codes& chosen, PvpParticipants opponent,
                            const Codes& rivals) {
  _start.PlayerCharacters = player.Chosen(chosen);
  _start.OpponentCharacters = opponent.Chosen(rivals);
  _start.Player = std::move(player), _start.Opponent = std::move(opponent);
  _hasBegun = true;
  _leaveGuard.reset();
  App::Get<PopupManager>().CloseAndDestroyAllPopup();  // that were open when the time was up
  StartMatch(std::exchange(_start, {}));
}
