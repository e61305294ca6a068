// The guild's chat, with the newest message at the bottom, and the field to write. Pulling the list down loads older
// messages.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "game/gui/record_view.h"
#include "game/guild/guild_responses.h"
#include "game/guild/show/guild_chat_table_cell.h"

class GuildChatTableView : public RecordView {
  PARTS(List, chats)
  PARTS(InputField, inputField)
  PARTS(OrbelButton, sendButton, newsButton)  // newsButton: there are new messages below

 public:
  Value<int> Unread;  // messages of others since the list was last at the bottom

 protected:
  void Created() override;
  void ShowRecord() override { chats.Refill(); }
  void Frame(float seconds) override;

 private:
  struct Row {
    int Sequence;
    std::string Layout;
    float Height;
  };
  static Row RowOf(const GuildChatModel& chat);
  void Reload();
  void AddNew(const GuildChats& news);
  bool AddHeld();  // puts older messages of the manager in front; false when there are none
  void ShowRows(Reader from);
  void Count();
  void JumpToBottom();
  bool IsAtBottom() const;
  bool HasBeginning() const { return !_rows.empty() && _rows.front().Sequence == 0; }
  Task<> Poll();
  Task<> LoadOlder();
  Task<> Post();
  Task<bool> Send(std::string message);
  Task<> AnswerRelief(int sequence);

  std::vector<Row> _rows;
  TaskSlot _older, _poll, _post;
  bool _isAway = false;  // the window is minimised
};
