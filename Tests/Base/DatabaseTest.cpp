/*
 * Checks that the database keeps rows exactly, gathers a frame's writes, separates accounts and
 * goes on when its file is unusable. Each test works in a temporary directory that the fixture
 * makes the writable one, since a Database is opened by name alone. setSchema() comes before any
 * statement, because it creates the table that the others use. Writes become visible to other
 * connections at the end of the frame, which a test brings about with MainThread::run().
 */
#include "Base/Database.h"

#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Tests/Engine/TemporaryDirectory.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>

namespace {
class DatabaseTest : public testing::Test {
protected:
    DatabaseTest() { Files::singleton().setWritableDirectory(directory.path); }
    // Drops work that a test has left waiting for the next frame, so that it does not run in a
    // later test.
    ~DatabaseTest() override { MainThread::clear(); }
    static std::string schema(const char* table)
    {
        return std::string("create table if not exists ") + table + " (id integer primary key, text text)";
    }
    // Collects the rows by id, so the order in which the database returns them does not matter.
    static std::map<int64_t, std::string> read(Database& database, const char* table)
    {
        std::map<int64_t, std::string> rows;
        database.each(std::string("select id,text from ") + table, [&](const Database::Row& row) {
            rows[row.number(0)] = row.text(1);
        });
        return rows;
    }
    using Rows = std::map<int64_t, std::string>;
    TemporaryDirectory directory;
};
} // namespace

TEST_F(DatabaseTest, KeepsWhatItIsGiven)
{
    // The first text would end the statement if it were pasted into it, so it has to be passed as
    // a parameter. The second needs its length given, or it would stop at the zero byte.
    const std::string words = "'); drop table lines; --", bytes("a\0b", 3);
    {
        Database database("kept.db");
        database.setSchema(schema("lines"));
        EXPECT_TRUE(database.run("insert into lines values(?,?)", 1, words));
        // The largest unsigned number comes back as the signed key -1.
        EXPECT_TRUE(database.run("insert into lines values(?,?)", uint64_t(-1), bytes));
        // The key 1 is taken, so the insert fails and the first row stays as it was.
        EXPECT_FALSE(database.run("insert into lines values(?,?)", 1, "a second one"));
        EXPECT_FALSE(database.run("insert into nowhere values(1)"));
    }
    // No frame has passed, so closing the first database must have written its rows.
    Database database("kept.db");
    database.setSchema(schema("lines"));
    EXPECT_EQ(read(database, "lines"), (Rows{{1, words}, {-1, bytes}}));
}

TEST_F(DatabaseTest, WritesOncePerFrame)
{
    Database writer("frames.db"), reader("frames.db");
    writer.setSchema(schema("lines")), reader.setSchema(schema("lines"));
    for (int i = 0; i < 100; ++i)
        writer.run("insert into lines values(?,?)", i, "x");
    EXPECT_EQ(read(writer, "lines").size(), 100u);
    // The writer sees its own rows at once, but another connection sees none until the frame ends.
    EXPECT_EQ(read(reader, "lines").size(), 0u);
    MainThread::run();
    EXPECT_EQ(read(reader, "lines").size(), 100u);
}

TEST_F(DatabaseTest, AccountsHaveTablesOfTheirOwn)
{
    Database database("accounts.db");
    database.setSchema(schema("lines1"));
    database.run("insert into lines1 values(1,'mine')");
    // Changing the schema must not lose what this frame has written for the first account.
    database.setSchema(schema("lines2")); // in the middle of a frame
    EXPECT_EQ(read(database, "lines2"), Rows{});
    database.setSchema(schema("lines1"));
    EXPECT_EQ(read(database, "lines1"), (Rows{{1, "mine"}}));
}

TEST_F(DatabaseTest, PutsADamagedFileAside)
{
    // Long enough to be read as a file header, but not a valid one. The file is renamed with
    // .damaged added and a new database takes its place.
    std::ofstream(directory.path + "torn.db") << "This was a letter once, and never a database.";
    Database database("torn.db");
    database.setSchema(schema("lines"));
    EXPECT_TRUE(database.run("insert into lines values(1,'new')"));
    EXPECT_EQ(read(database, "lines"), (Rows{{1, "new"}}));
    EXPECT_TRUE(std::filesystem::exists(directory.path + "torn.db.damaged"));
}

TEST_F(DatabaseTest, GoesOnWithoutAFile)
{
    // A directory of that name cannot be opened as a file. Writing then reports failure and
    // reading gives no rows, without stopping the program.
    std::filesystem::create_directory(directory.path + "folder.db");
    Database database("folder.db");
    database.setSchema(schema("lines"));
    EXPECT_FALSE(database.run("insert into lines values(1,'lost')"));
    EXPECT_EQ(read(database, "lines"), Rows{});
}
