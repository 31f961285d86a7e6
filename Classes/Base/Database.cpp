/*
 * Runs SQL on one SQLite file, each statement going through prepare, bind, step and finish. The
 * first use opens the file, and the first statement that writes begins a transaction, which a call
 * posted to the main thread commits. step leaves its outcome in m_result, and finish judges by it.
 * Statements are shared by their SQL text, so a row callback must neither run the text it is
 * called from nor close the database.
 */
#include "Base/Database.h"

#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"

#include <sqlite3.h>

void Database::setSchema(std::string sql)
{
    if (sql == m_schema) return;
    // The new schema runs at the next use, when open() finds no handle.
    close();
    m_schema = std::move(sql);
}

bool Database::open()
{
    if (m_handle) return true;
    const std::string path = Files::singleton().getWritablePath(m_file);
    // SQLite reads the file only when a statement needs it, so damage tends to show in the exec
    // rather than in the open.
    if (sqlite3_open(path.c_str(), &m_handle) == SQLITE_OK &&
        sqlite3_exec(
            m_handle, ("pragma synchronous=normal;" + m_schema).c_str(), nullptr, nullptr, nullptr) ==
            SQLITE_OK)
        return true;
    report("open");
    // Fetched before close() drops the handle that holds it.
    const int why = sqlite3_errcode(m_handle);
    close();
    // Tries again only once the damaged file is out of the way; otherwise this would call itself
    // without end.
    return (why == SQLITE_NOTADB || why == SQLITE_CORRUPT) && putAside() && open();
}

bool Database::putAside()
{
    close();
    Files& files = Files::singleton();
    files.remove(m_file + ".damaged");
    // SQLite would play a journal left behind into the new file of that name.
    files.remove(m_file + "-journal");
    return files.rename(m_file, m_file + ".damaged") || files.remove(m_file);
}

void Database::close()
{
    // The order matters: the commit needs the handle, and sqlite3_close refuses while statements
    // are left.
    commit();
    for (const auto& [sql, statement] : m_statements)
        sqlite3_finalize(statement);
    m_statements.clear();
    sqlite3_close(m_handle);
    m_handle = nullptr;
}

void Database::commit()
{
    if (!m_writing) return;
    m_writing.reset();
    if (sqlite3_exec(m_handle, "commit", nullptr, nullptr, nullptr) == SQLITE_OK) return;
    report("commit");
    sqlite3_exec(m_handle, "rollback", nullptr, nullptr, nullptr); // or no later frame could write
}

sqlite3_stmt* Database::prepare(const std::string& sql)
{
    if (!open()) return nullptr;
    // A failed prepare leaves null in this place, so the next call tries again.
    auto& statement = m_statements[sql];
    if (!statement && sqlite3_prepare_v2(m_handle, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK) {
        m_result = sqlite3_errcode(m_handle);
        report(sql.c_str());
    }
    if (statement && !m_writing && !sqlite3_stmt_readonly(statement) &&
        sqlite3_exec(m_handle, "begin", nullptr, nullptr, nullptr) == SQLITE_OK) {
        m_writing = std::make_shared<int>();
        // The weak pointer ties the call to this transaction. If close() has committed it or the
        // object is gone, the call does nothing and does not touch this.
        MainThread::post([this, open = std::weak_ptr<int>(m_writing)] {
            if (!open.expired()) commit();
        });
    }
    return statement;
}

void Database::bindNumber(sqlite3_stmt* statement, int place, int64_t value)
{
    if (statement) sqlite3_bind_int64(statement, place, value);
}

void Database::bindText(sqlite3_stmt* statement, int place, std::string_view value)
{
    // SQLite makes its own copy, so the text need not outlive the call.
    if (statement) sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_TRANSIENT);
}

bool Database::step(sqlite3_stmt* statement)
{
    m_result = sqlite3_step(statement);
    return m_result == SQLITE_ROW;
}

bool Database::finish(sqlite3_stmt* statement)
{
    if (!statement) return false;
    if (m_result != SQLITE_DONE) report(sqlite3_sql(statement));
    // Without the reset and the clearing, the next use of the kept statement would start with old
    // state and values.
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
    // This finalizes the statement as well, so it must not be used from here on.
    if (m_result == SQLITE_CORRUPT || m_result == SQLITE_NOTADB) putAside();
    return m_result == SQLITE_DONE;
}

void Database::report(const char* what)
{
    logLine("%s: %s (%s)", m_file.c_str(), sqlite3_errmsg(m_handle), what);
}

int64_t Database::Row::number(int column) const
{
    return sqlite3_column_int64(m_statement, column);
}

std::string_view Database::Row::text(int column) const
{
    // The blob comes first, because fetching it may convert the value and so change its size. NULL
    // gives an empty view.
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(m_statement, column));
    return {bytes, size_t(sqlite3_column_bytes(m_statement, column))};
}
