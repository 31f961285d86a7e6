#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

// Tables in a file of this device. It opens when it is first used and keeps its statements prepared. What is written in
// one frame is one transaction, so a crash loses a frame at most. A damaged file is put aside ("chat.db.damaged") and an
// empty one takes its place. What fails is logged, and the game goes on without it. Main thread only.
class Database {
public:
    explicit Database(std::string file) : m_file(std::move(file)) {}
    Database(const Database&) = delete;
    ~Database() { close(); }
    void setSchema(std::string sql); // "create table if not exists ...": run whenever the file is opened
    void close();

    class Row { // of an answer; texts live until the next row
    public:
        explicit Row(sqlite3_stmt* statement) : m_statement(statement) {}
        int64_t number(int column) const;
        std::string_view text(int column) const; // or bytes
    private:
        sqlite3_stmt* m_statement;
    };
    // run("delete from mails where id=?", id). Values are always bound, never part of the text.
    template <class... A>
    bool run(const std::string& sql, const A&... values)
    {
        return each(
            sql, [](const Row&) {}, values...);
    }
    // each("select id,name from friends where level>?", [&](auto& row) { ... }, 5)
    template <class F, class... A>
    bool each(const std::string& sql, F onRow, const A&... values)
    {
        sqlite3_stmt* statement = prepare(sql);
        int place = 0;
        (bind(statement, ++place, values), ...);
        while (statement && step(statement))
            onRow(Row(statement));
        return finish(statement);
    }

private:
    sqlite3_stmt* prepare(const std::string& sql);
    template <class T>
    static void bind(sqlite3_stmt* statement, int place, const T& value)
    {
        if constexpr (std::is_convertible_v<T, std::string_view>)
            bindText(statement, place, value);
        else
            bindNumber(statement, place, int64_t(value));
    }
    static void bindNumber(sqlite3_stmt* statement, int place, int64_t value);
    static void bindText(sqlite3_stmt* statement, int place, std::string_view value);
    bool step(sqlite3_stmt* statement); // true: there is a row
    bool finish(sqlite3_stmt* statement);
    bool open();
    bool putAside(); // false: it is still there
    void commit();
    void report(const char* what);

    std::string m_file, m_schema;
    sqlite3* m_handle = nullptr;
    std::unordered_map<std::string, sqlite3_stmt*> m_statements;
    std::shared_ptr<int> m_writing; // held while a transaction is open
    int m_result = 0;
};
