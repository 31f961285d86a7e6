#pragma once
#include <functional>
#include <istream>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Node;

// Plays the game from a script, one command a line, the way a player would: it looks at what is on screen and
// touches it. `game --help` lists the commands.
class ScriptDriver {
public:
    // What the driver needs of the program.
    struct Host {
        std::function<void(float seconds)> pause; // the app was in the background that long
        std::function<bool(const std::string& file)> savePicture;
        std::function<int()> countDrawnFrames; // since the program began
        std::function<bool(const std::string& name, const std::vector<std::string>& arguments)> callFromJava;
    };
    ScriptDriver(const std::string& file, Host host); // "-": standard input
    ~ScriptDriver();

    enum class Result { Running, Finished, Failed };
    Result frame(double seconds); // before each frame of the game: how long the last one took

private:
    using Step = std::function<bool(double nowSec)>; // true: done
    Step begin(const std::string& line);
    Step beginWait(const std::vector<std::string>& words);
    Step beginReach(std::string state);
    Step beginTap(const std::vector<std::string>& words);
    Step beginDrag(const std::vector<std::string>& words);
    Step fail(const std::string& why);

    struct Lines;
    std::shared_ptr<Lines> m_lines; // shared with the thread that reads them
    Host m_host;
    std::string m_line;
    Step m_step;
    double m_now = 0;
    std::optional<Result> m_end;
};

// A visible control, screen or text of that name or, in any language, text id: "Screen/control" names a control of one
// screen, a bare name the topmost. Null: there is none.
Node* findVisible(const std::string& name);
std::string describeVisible(); // name, kind, text and box of the visible controls, one a line
