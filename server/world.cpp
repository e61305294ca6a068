#include "server/world.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cstring>
#include <set>
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/log.h"

namespace {

constexpr std::size_t MostHeld = 20000;
constexpr char Gap = '\n';                  // separates kind and key
constexpr int PatienceMilliseconds = 2000;  // how long to wait while another program uses the file

std::string PlaceOf(const char* kind, const std::string& key) { return std::string(kind) + Gap + key; }

// Whether the bytes are one complete value. SQLite only checks the structure of its file, not the content of a record.
bool IsComplete(const std::string& bytes) {
  if (bytes.empty()) return true;  // the test write
  const auto value = FromMessagePack<wire::RawValue>(bytes);
  return value && value->MessagePack.size() == bytes.size();
}

// With these settings a call is stored completely or not at all, even after a crash or power cut. The latest changes
// lie in a file of their own; every 100 pages they are moved to the world's.
constexpr const char* Begin =
    "PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL; PRAGMA wal_autocheckpoint=100;"
    "CREATE TABLE IF NOT EXISTS records (kind TEXT, key TEXT, value BLOB, PRIMARY KEY (kind, key)) WITHOUT ROWID;";
// A test write: a full disk must be noticed at the start.
constexpr const char* FirstWrite = "REPLACE INTO records VALUES ('opened', '', '');";
// Moves what a killed server has left in the file of the latest changes.
constexpr const char* TakeOverChanges = "PRAGMA wal_checkpoint(TRUNCATE)";

// The file can be read, but its content is damaged.
struct DamagedWorld : std::runtime_error {
  using std::runtime_error::runtime_error;
};

[[noreturn]] void Fail(sqlite3* file) {
  const int result = sqlite3_errcode(file), cause = sqlite3_system_errno(file);
  const std::string why = sqlite3_errmsg(file) + (cause ? std::string(", ") + strerror(cause) : "");
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw DamagedWorld(why);
  throw std::runtime_error(why);
}

// Creates the file with access for this user only, since it holds secrets. SQLite gives the same rights to the files
// beside it.
void KeepPrivate(const std::filesystem::path& file) {
  const int made = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
  if (made >= 0) close(made);
  std::error_code error;  // ignored: SQLite reports it when it opens the file
  for (const char* part : {"", "-wal", "-shm"}) {
    std::filesystem::permissions(file.string() + part,
                                 std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, error);
  }
}

// The file, and those beside it that hold its latest changes.
constexpr const char* Parts[] = {"-wal", "-shm", ""};

void Rename(const std::filesystem::path& file, const std::filesystem::path& to) {
  for (const char* part : Parts) {
    if (std::filesystem::exists(file.string() + part))
      std::filesystem::rename(file.string() + part, to.string() + part);
  }
}
void Delete(const std::filesystem::path& file) {
  std::error_code error;  // ignored: what cannot be removed cannot be written either
  for (const char* part : Parts) std::filesystem::remove(file.string() + part, error);
}

}  // namespace

struct World::Inside {
  // A prepared statement that can run several times.
  class Query {
   public:
    Query(sqlite3* file, const char* text) {
      if (sqlite3_prepare_v2(file, text, -1, &_statement, nullptr) != SQLITE_OK) Fail(file);
    }
    Query(const Query&) = delete;
    ~Query() { sqlite3_finalize(_statement); }
    Query& With(std::initializer_list<std::string_view> texts) {
      sqlite3_reset(_statement);
      int place = 0;
      for (const std::string_view text : texts)
        sqlite3_bind_text(_statement, ++place, text.data(), int(text.size()), SQLITE_TRANSIENT);
      return *this;
    }
    Query& Blob(int place, std::string_view bytes) {
      sqlite3_bind_blob(_statement, place, bytes.data(), int(bytes.size()), SQLITE_TRANSIENT);
      return *this;
    }
    Query& Int(int place, int number) {
      sqlite3_bind_int(_statement, place, number);
      return *this;
    }
    // Throws when the file cannot be read. Otherwise existing records would seem to be missing.
    bool Next() {
      const int result = sqlite3_step(_statement);
      if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(sqlite3_db_handle(_statement));
      return result == SQLITE_ROW;
    }
    bool Run() {
      const int result = sqlite3_step(_statement);
      sqlite3_reset(_statement);
      return result == SQLITE_DONE || result == SQLITE_ROW;
    }
    std::string Text() const {
      const void* bytes = sqlite3_column_blob(_statement, 0);
      return {static_cast<const char*>(bytes), std::size_t(sqlite3_column_bytes(_statement, 0))};
    }

   private:
    sqlite3_stmt* _statement = nullptr;
  };

  explicit Inside(const std::string& path) {
    sqlite3* file = nullptr;
    const bool isOpen = sqlite3_open(path.c_str(), &file) == SQLITE_OK;
    File.reset(file);
    sqlite3_busy_timeout(file, PatienceMilliseconds);
    if (!isOpen || !Do(Begin)) Fail(file);
    CheckContent();
    if (!Do(FirstWrite)) Fail(file);
    Do(TakeOverChanges);  // when it fails, they stay where they are
    Read.emplace(file, "SELECT value FROM records WHERE kind=? AND key=?");
    Write.emplace(file, "INSERT OR REPLACE INTO records VALUES (?,?,?)");
    Erase.emplace(file, "DELETE FROM records WHERE kind=? AND key=?");
    List.emplace(file,
                 "SELECT key FROM (SELECT key FROM records WHERE kind=? AND key>=? AND key<? ORDER BY key DESC "
                 "LIMIT ?) ORDER BY key");
  }
  void CheckContent() {
    Query check(File.get(), "PRAGMA quick_check(1)");
    if (check.Next() && check.Text() != "ok") throw DamagedWorld(check.Text());
    Query values(File.get(), "SELECT value FROM records");
    while (values.Next()) {
      if (!IsComplete(values.Text())) throw DamagedWorld("a record cannot be read");
    }
  }
  // Keeps a copy for the case that the file is damaged later. If this fails, the copy before it stays.
  void CopyTo(const std::filesystem::path& copy) {
    const std::filesystem::path next = copy.string() + HalfWritten;
    Delete(next);
    KeepPrivate(next);
    std::error_code error;
    if (Query(File.get(), "VACUUM INTO ?").With({next.string()}).Run()) std::filesystem::rename(next, copy, error);
    Delete(next);  // an unfinished copy would take the last room on the disk
  }
  // Adds what is still readable in a damaged file. Each kind is read from both ends up to the first damaged place.
  int Rescue(const std::filesystem::path& damaged) {
    sqlite3* opened = nullptr;
    sqlite3_open(damaged.c_str(), &opened);
    const std::unique_ptr<sqlite3, Close> file(opened);
    sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // leaves the damaged file unchanged
    sqlite3_db_config(opened, SQLITE_DBCONFIG_WRITABLE_SCHEMA, 1, nullptr);   // reads also a file that was cut off
    const auto each = [&](const char* rows, std::initializer_list<std::string_view> texts, auto take) {
      try {
        Query query(opened, rows);
        query.With(texts);
        while (query.Next()) take(query.Text());
      } catch (const std::runtime_error&) {  // a damaged place
      }
    };
    std::set<std::string> places;
    for (char first = 'a'; first <= 'z'; ++first) {
      const std::string from(1, first), to(1, char(first + 1));
      for (const char* rows :
           {"SELECT kind || char(10) || key FROM records WHERE kind>=? AND kind<? ORDER BY kind, key",
            "SELECT kind || char(10) || key FROM records WHERE kind>=? AND kind<? ORDER BY kind DESC, key DESC"})
        each(rows, {from, to}, [&](std::string place) { places.insert(std::move(place)); });
    }
    int count = 0;
    for (const std::string& place : places) {
      const std::size_t gap = place.find(Gap);
      each("SELECT value FROM records WHERE kind=? AND key=?", {place.substr(0, gap), place.substr(gap + 1)},
           [&](const std::string& value) {
             if (IsComplete(value)) Put(place, value), ++count;
           });
    }
    if (HasFailed || (std::exchange(IsChanging, false) && !Do("COMMIT"))) Fail(File.get());
    return count;
  }
  bool Do(const char* command) { return sqlite3_exec(File.get(), command, nullptr, nullptr, nullptr) == SQLITE_OK; }
  // Begins a transaction if needed. False after a failure: what is written outside a transaction cannot be undone.
  bool Change() {
    if (!HasFailed && !IsChanging) HasFailed = !(IsChanging = Do("BEGIN IMMEDIATE"));
    return !HasFailed;
  }
  void Put(const std::string& place, std::string_view value) {
    if (!Change()) return;
    const std::size_t gap = place.find(Gap);
    const std::string_view text = place;
    HasFailed = !Write->With({text.substr(0, gap), text.substr(gap + 1)}).Blob(3, value).Run();
  }

  struct Close {
    void operator()(sqlite3* file) const { sqlite3_close(file); }
  };
  std::unique_ptr<sqlite3, Close> File;
  std::optional<Query> Read, Write, Erase, List;
  bool IsChanging = false, HasFailed = false;
};

// Opens the world. A damaged file is kept under another name. The game continues with its readable records, and for the
// others with the copy of the last start. They are collected in that copy before the file is renamed, so an
// interruption does no harm. If the file only cannot be opened, for instance because another program uses it, this
// throws.
World::World(const std::filesystem::path& folder) {
  if (folder.empty()) {
    _inside = std::make_unique<Inside>(":memory:");
    return;
  }
  const std::filesystem::path file = folder / "world.db";
  const std::filesystem::path whole = file.string() + ".whole";
  // The copy replaces a missing or empty file, also after an interrupted repair. Latest changes that were left beside
  // the file are deleted, because they do not fit the copy.
  const bool isEmpty = !std::filesystem::exists(file) || std::filesystem::file_size(file) == 0;
  if (isEmpty && std::filesystem::exists(whole)) {
    Delete(file);
    Rename(whole, file);
  }
  KeepPrivate(file);
  const auto open = [&] {
    _inside = std::make_unique<Inside>(file.string());
    _inside->CopyTo(whole);
  };
  const auto complete = [&] {
    KeepPrivate(whole);
    return Inside(whole.string()).Rescue(file);
  };
  const auto renew = [&](const std::string& why) {
    const std::filesystem::path aside = NameAside(file);
    int count = 0;
    try {
      count = complete();
    } catch (const DamagedWorld&) {  // the copy, too
      Delete(whole);
      count = complete();
    }
    Rename(file, aside);
    Rename(whole, file);
    Log::Error(
        "{0} is damaged ({1}). It was set aside as {2}. {3} records could still be read; the others are as they were "
        "when the server started last.",
        file.string(), why, aside.filename().string(), count);
  };
  try {
    try {
      open();
    } catch (const DamagedWorld& damage) {
      renew(damage.what());
      open();
    }
  } catch (const std::runtime_error& error) {
    throw std::runtime_error("The players in " + file.string() + " cannot be reached: " + error.what() +
                             ". Nothing was changed.");
  }
}

World::~World() { Forget(); }

World::Entry* World::Held(const char* kind, const std::string& key, bool edits) {
  const std::string place = PlaceOf(kind, key);
  const auto found = _held.find(place);
  if (found == _held.end()) return nullptr;
  if (edits && !std::exchange(found->second.IsEdited, true)) _edited.push_back(place);
  return &found->second;
}

World::Entry* World::Hold(const char* kind, const std::string& key, Entry entry, bool edits) {
  _held.insert_or_assign(PlaceOf(kind, key), std::move(entry));
  return Held(kind, key, edits);
}

void World::Make(const char* kind, const std::string& key, Entry entry) {
  wire::MessagePackWriter out;
  entry.Type->Write(out, entry.Record.get());
  entry.Stored = std::move(out.Bytes);
  entry.IsNew = true;
  _inside->Put(PlaceOf(kind, key), entry.Stored);
  Hold(kind, key, std::move(entry), true);
}

void World::Drop(const char* kind, const std::string& key) {
  if (_inside->Change()) _inside->HasFailed = !_inside->Erase->With({kind, key}).Run();
  _held.erase(PlaceOf(kind, key));
}

std::string World::Stored(const char* kind, const std::string& key) {
  auto& query = _inside->Read->With({kind, key});
  std::string bytes = query.Next() ? query.Text() : "";
  query.With({});
  return bytes;
}

std::vector<std::string> World::Keys(const char* kind, const std::string& start, const std::string& before, int last) {
  std::vector<std::string> keys;
  auto& query = _inside->List->With({kind, start, before.empty() ? start + "\xff" : before}).Int(4, last);
  while (query.Next()) keys.push_back(query.Text());
  query.With({});
  return keys;
}

int World::NextNumber(const std::string& of) { return ++*EditOrAdd(Kind<int>{"number"}, of); }

bool World::HasChanged() {
  for (const std::string& place : _edited) {
    const auto found = _held.find(place);
    if (found == _held.end()) continue;
    wire::MessagePackWriter out;
    found->second.Type->Write(out, found->second.Record.get());
    std::string& known = found->second.Next.empty() ? found->second.Stored : found->second.Next;
    if (out.Bytes == known) continue;
    _inside->Put(place, out.Bytes);
    found->second.Next = std::move(out.Bytes);
  }
  return _inside->IsChanging || _inside->HasFailed;
}

bool World::Store() {
  if (HasChanged() && (_inside->HasFailed || !_inside->Do("COMMIT"))) {
    Log::Error("The world could not be stored: {0}", sqlite3_errmsg(_inside->File.get()));
    Forget();
    return false;
  }
  _inside->IsChanging = false;
  for (const std::string& place : std::exchange(_edited, {})) {
    const auto found = _held.find(place);
    if (found == _held.end()) continue;
    Entry& entry = found->second;
    if (!entry.Next.empty()) entry.Stored = std::exchange(entry.Next, {});
    entry.IsEdited = entry.IsNew = false;
  }
  if (_held.size() > MostHeld) _held.clear();
  return true;
}

void World::Forget() {
  if (std::exchange(_inside->IsChanging, false)) _inside->Do("ROLLBACK");
  _inside->HasFailed = false;
  for (const std::string& place : std::exchange(_edited, {})) {
    const auto found = _held.find(place);
    if (found == _held.end()) continue;
    Entry& entry = found->second;
    entry.IsEdited = false;
    entry.Next.clear();
    if (entry.IsNew)
      _held.erase(found);
    else
      wire::ReadMessagePack(entry.Stored, *entry.Type, entry.Record.get());
  }
}
