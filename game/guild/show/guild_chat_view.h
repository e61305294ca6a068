// What is said in the player's guild, the newest at the bottom, and a line to write. Who pulls it down reads on
// upwards.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "game/gui/record_view.h"
#include "game/guild/guild_responses.h"
#include "game/guild/show/guild_chat_table_cell.h"

class GuildChatTableView : public RecordView {
  PARTS(List, chats)
  PARTS(InputField, inputField)
  PARTS(OrbelButton, sendButton, newsButton)  // news: below what is in view

 public:
  Value<int> Unread;  // what others have said since the player last stood at the bottom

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
  bool AddHeld();  // in front, some of what the manager knows; false when all is there
  void ShowRows(Reader from);
  void Count();
  void JumpToBottom();
  bool IsAtBottom() const;
  bool HasBeginning() const { return !_rows.empty() && _rows.front().Sequence == 0; }
  Task<> Poll();
  Task<> LoadOlder();
  Task<> Post();
  Task<> AnswerRelief(int sequence);

  std::vector<Row> _rows;
  TaskSlot _older, _poll, _post;
  bool _isAway = false;  // the window is minimised
};
