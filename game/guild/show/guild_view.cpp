#include "game/guild/show/guild_view.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/scene/input_guards.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/guild/guild_screen.h"
#include "game/guild/show/guild_entry_popups.h"
#include "game/guild/show/guild_offers.h"
#include "game/tutorial/show/tutorial_view_manager.h"

constexpr float SecondsBetweenLooks = 10;   // without a guild: a request may be accepted
constexpr float SecondsBetweenCounts = 60;  // in a guild: points, names and places change

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

// For the question before the player leaves a guild.
static std::string PenaltyAhead() {
  return Format("そのあと{0}時間は、加入も設立もできません。", int(GuildPenalty.count()));
}

namespace {

// Hides a node as long as this exists.
struct WhileHidden {
  explicit WhileHidden(Node& node) : Hidden(node) { node.Hide(); }
  WhileHidden(const WhileHidden&) = delete;
  ~WhileHidden() { Hidden.Show(); }
  Node& Hidden;
};

}  // namespace

void GuildView::Created() {
  chatButton.OnClick([this] { ShowMode(Chat); });
  memberListButton.OnClick([this] { ShowMode(MemberList); });
  createButton.OnClick([] { return Open<GuildCreatePopup>(); });
  guildSearchButton.OnClick([] { return Open<GuildSearchPopup>(); });
  guildOfferButton.OnClick([] { return OpenGuildOffers(); });
  chatView.Unread.Listen(this, [this](int count) { chatBadge.SetCount(count); });
  dissolveButton.OnClick([this] { return Dissolve(); });
  leaveButton.OnClick([this] { return Leave(); });
  auto& guilds = Guilds();
  guilds.OnUpdateMyGuild.Listen(this, [this] {
    ShowMode(_mode);
    if (IsVisible()) Run(TellNotice());
  });
  guilds.OnJoinGuild.Listen(this, [this] { ShowMode(Chat); });
  Every(SecondsBetweenLooks, [this] {
    if (_mode != NoJoin || !IsVisible()) return;
    Run(Guilds().Refresh());
    ShowRecord();  // the penalty may be over
  });
  Every(SecondsBetweenCounts, [this] {
    if (_mode != NoJoin && IsVisible()) Run(Guilds().Refresh());
  });
  guilds.OnUpdateMyGuildMembers.Listen(this, [this] { ShowMode(_mode); });
  guilds.OnUpdateDraftRequests.Listen(this, [this] { ShowRecord(); });
  constexpr int looks[] = {1081, 1202, 1112, 1171};
  for (std::size_t i = 0; i < strangers.size(); ++i) {
    strangers[i].Mirrored = i >= strangers.size() / 2;
    strangers[i].Load(looks[i % std::size(looks)]);
    strangers[i].Play("wait");
  }
  ShowMode(_mode);
}

// Shows the known data at once, and updates it with the answer.
Task<> GuildView::Arrive() {
  const bool isKnown = co_await Busy(Guilds().RequestTop());
  if (!isKnown && !Guilds().MyGuild()) co_return ::Back();
  ShowMode(_mode);
  if (isKnown) co_await TellNotice();  // otherwise the server would send it again
  co_await App::Get<TutorialViewManager>().Explained();
  if (std::exchange(Given(SceneNames::Guild).Helps, false) && Guilds().MyGuild()) co_await OpenGuildOffers();
  if (!Guilds().MyGuild()) co_await OfferWaysIn();
}

// Tells the player of having been accepted or expelled, once no other window is open.
Task<> GuildView::TellNotice() {
  if (!Guilds().HasTopNotice()) co_return;
  co_await Until(
      [this] { return IsVisible() && !App::Get<PopupManager>().IsPopupOpened() && App::Get<InputGuards>().IsOpen(); });
  const auto notice = Guilds().TakeTopNotice();
  const std::string text = notice ? TextOf(*notice) : "";
  if (!text.empty()) co_await Tell("同盟通知", text);
}

bool GuildView::BackScene() {
  if (_mode != MemberList) return false;
  ShowMode(Chat);
  return true;
}

void GuildView::ShowMode(Mode mode) {
  const bool isIn = Guilds().MyGuild().has_value();
  const Mode before = _mode;
  _mode = !isIn ? NoJoin : mode == NoJoin ? Chat : mode;
  joined.Show(isIn);
  notJoined.Show(!isIn);
  chatButton.Choose(_mode == Chat);
  memberListButton.Choose(_mode == MemberList);
  chatView.Show(_mode == Chat);
  managementView.Show(_mode == MemberList);
  if (_mode != before) detailView.ChangeMode(GuildDetailView::Normal);
  dissolveButton.Show(Guilds().IsLeader());
  leaveButton.Show(!Guilds().IsLeader());
  ShowRecord();
  if (_mode != before) UpdateHeader();
}

void GuildView::ShowRecord() {
  createButton.Show(!Guilds().InPenaltyTime());
  penaltyLabel.Show(Guilds().InPenaltyTime());
  penaltyLabel.Set(Guilds().PenaltyText());
  const auto& offers = Guilds().GuildOffers();
  requestBadge.SetCount(Guilds().HasDraftRequestAuthority() ? int(Guilds().DraftRequests().size()) : 0);
  offerBadge.SetCount(int(std::ranges::count(offers, 0, &GuildOfferModel::HaveYouPlayed)));
}

Task<> GuildView::OfferWaysIn() {
  std::optional<GuildInitialChoice> choice;
  {
    const WhileHidden hidden(waysIn);  // the menu has the same buttons
    choice = co_await Open<GuildInitialMenuPopup>();
  }
  if (choice == GuildInitialChoice::MyPage) co_return Go(SceneNames::Mypage);
  if (choice == GuildInitialChoice::Search) co_await Open<GuildSearchPopup>();
  if (choice == GuildInitialChoice::Make) co_await Open<GuildCreatePopup>();
}

Task<> GuildView::Dissolve() {
  if (co_await Ask("同盟を解散します", "同盟が解散されますが良いですか？\n" + PenaltyAhead()))
    co_await Busy(Guilds().RequestDissolve());
}

Task<> GuildView::Leave() {
  if (co_await Ask("同盟から脱退します", "同盟から脱退しますが良いですか？\n" + PenaltyAhead()))
    co_await Busy(Guilds().RequestLeaveGuild());
}

extern constexpr ScreenFacts GuildScreen{.Name = SceneNames::Guild,
                                         .Make = &MakeScreen<GuildView>,
                                         .Title = "同盟",
                                         .KeepsBackground = true,
                                         .Explains = TutorialEnums::FunctionType::Guild};
