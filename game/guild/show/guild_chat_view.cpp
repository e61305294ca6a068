#include "game/guild/show/guild_chat_view.h"

#include <algorithm>

#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/core/constants.h"
#include "game/core/preference.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/guild/guild_manager.h"
#include "game/guild/show/guild_offers.h"
#include "game/player/ng_words.h"

namespace {

constexpr float PollSeconds = 10, ScrollSeconds = 0.2f;
constexpr std::size_t MostAtOnce = 100;
constexpr float Bottom = 24;  // closer to the end counts as the bottom

GuildManager& Guilds() { return App::Get<GuildManager>(); }

// The last message that the player has seen, on this device.
Preference<int> SeenUntil() { return Preference<int>(Format("GUILD_CHAT_SEEN_{0}", Guilds().MyGuild()->Id)); }

}  // namespace

void GuildChatTableView::Created() {
  inputField.MaxLength = GuildChatLength.Max;
  const auto post = [this] {
    if (!_post.Running()) _post = Post();
  };
  sendButton.OnClick(post);
  inputField.Entered.Listen(this, post);
  newsButton.OnClick([this] { JumpToBottom(); });
  chats.Moved.Listen(this, [this](float offset) {
    if (offset <= 0 && !_older.Running() && !_rows.empty() && !HasBeginning()) _older = LoadOlder();
  });
  auto& guilds = Guilds();
  guilds.OnReceiveNewerChatMessage.Listen(this, [this](const GuildChats& news) { AddNew(news); });
  guilds.OnReceiveOlderChatMessage.Listen(this, [this](const GuildChats&) {
    if (AddHeld()) ShowRows(Reader::Keep);
  });
  guilds.OnReplaceChatMessage.Listen(this, [this] { Reload(); });
  guilds.OnUpdateMyGuild.Listen(this, [this] {
    if (!Guilds().MyGuild()) Reload();
  });
  App::Current().Minimised().Listen(this, [this](bool on) { _isAway = on; });
  // Also while the member page is open: its tab shows the number of new messages.
  Every(PollSeconds, [this] {
    if (Parent()->IsVisible() && !_isAway && !_poll.Running() && Guilds().MyGuild()) _poll = Poll();
  });
  Reload();
}

void GuildChatTableView::Frame(float) {
  if (Unread > 0 && IsAtBottom()) {
    SeenUntil().Set(_rows.back().Sequence);
    Count();
  }
  newsButton.Show(Unread > 0);
}

GuildChatTableView::Row GuildChatTableView::RowOf(const GuildChatModel& chat) {
  return {chat.Sequence, GuildChatTableCell::LayoutOf(chat), GuildChatTableCell::HeightOf(chat)};
}

void GuildChatTableView::Reload() {
  _older.End();
  _rows.clear();
  AddHeld();
  ShowRows(Reader::Bottom);
}

// Scrolls to a new message only when the list is at the bottom, or when the player wrote it.
void GuildChatTableView::AddNew(const GuildChats& news) {
  const bool follows = IsAtBottom() || std::ranges::any_of(news, &GuildChatModel::IsMyPost);
  for (const GuildChatModel& chat : news) {
    if (_rows.empty() || chat.Sequence > _rows.back().Sequence) _rows.push_back(RowOf(chat));
  }
  ShowRows(Reader::Keep);
  if (follows) JumpToBottom();
}

bool GuildChatTableView::AddHeld() {
  const auto& known = Guilds().Chats();
  const auto end = _rows.empty() ? known.end() : known.lower_bound(_rows.front().Sequence);
  std::vector<Row> rows;
  for (auto chat = end; chat != known.begin() && rows.size() < MostAtOnce;) rows.push_back(RowOf((--chat)->second));
  _rows.insert(_rows.begin(), rows.rbegin(), rows.rend());
  return !rows.empty();
}

// The cells get the messages from the manager, so they are never out of date.
void GuildChatTableView::ShowRows(Reader from) {
  chats.List::Show(_rows,
                   [this](GuildChatTableCell& cell, const Row& row) {
                     const auto& known = Guilds().Chats();
                     const auto chat = known.find(row.Sequence);
                     cell.Setup(chat == known.end() ? GuildChatModel::CreateNoMoreMessage() : chat->second);
                     cell.reliefButton.OnClick([this, sequence = row.Sequence] { return AnswerRelief(sequence); });
                   },
                   {.From = from,
                    .Layout = [](const Row& row) { return row.Layout; },
                    .Key = [](const Row& row) { return std::int64_t(row.Sequence); },
                    .Length = [](const Row& row) { return row.Height; }});
  Count();
}

// A task of the view, not of the row: new messages refill the rows while the window is open.
Task<> GuildChatTableView::AnswerRelief(int sequence) {
  const auto& known = Guilds().Chats();
  const auto chat = known.find(sequence);
  const GuildOfferModel* offer = chat == known.end() ? nullptr : chat->second.Offer();
  if (offer) co_await AnswerOffer(*offer);
}

void GuildChatTableView::Count() {
  int unread = 0;
  if (Guilds().MyGuild()) {
    const auto& known = Guilds().Chats();
    for (auto chat = known.upper_bound(SeenUntil().Get()); chat != known.end(); ++chat)
      unread += !chat->second.IsSystemType() && !chat->second.IsMyPost();
  }
  newsButton.SetText(Format("新着 {0}件", unread));
  Unread = unread;
}

bool GuildChatTableView::IsAtBottom() const {
  return !_rows.empty() && chats.Box().H > 0 && chats.Offset() >= chats.Reach() - Bottom;
}

void GuildChatTableView::JumpToBottom() { chats.MoveTo(chats.Reach(), ScrollSeconds); }

Task<> GuildChatTableView::Poll() { co_await Guilds().GetNewerChatMessage(); }

// The player may go on scrolling during the call.
Task<> GuildChatTableView::LoadOlder() {
  if (AddHeld()) co_return ShowRows(Reader::Keep);
  ApiLoading loading;
  const auto count = co_await Guilds().GetOlderChatMessage();
  if (!count || _rows.empty() || (*count > 0 && _rows.front().Sequence > 1)) co_return;
  _rows.insert(_rows.begin(), RowOf(GuildChatModel::CreateNoMoreMessage()));
  ShowRows(Reader::Keep);
}

// The player may write on while the lamps are lit.
Task<bool> GuildChatTableView::Send(std::string message) {
  ApiLoading loading;
  co_return co_await Guilds().RequestPostChat(std::move(message));
}

Task<> GuildChatTableView::Post() {
  const std::string message = inputField.Get();
  if (!IsName(message)) co_return co_await Tell("テキスト入力エラー", "テキストが入力されてません");
  inputField.Set("");
  App::Get<SoundManager>().PlaySe(SeType::CHAT);
  if (co_await Send(message)) co_return co_await Seconds(TouchRouter::QuickSeconds);
  const std::string& next = inputField.Get();  // what the player has written meanwhile
  inputField.Set(next.empty() ? message : message + " " + next);
}
