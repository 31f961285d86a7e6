#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Where the game's files lie for this edition ("en", or "ar" for languages that are written from the right), which
// versions of them the server has announced, and how far the store's expansion file has come.
class UtilArSetting final : public Single<UtilArSetting> {
public:
    Signal<> searchPathsChanged; // lists that name files are read again

    // The resource number of this build names its folders; below 1 it has none, and the paths are empty.
    std::string getResourcePath() const;
    std::string getStoragePath() const;    // of downloaded files
    std::string getDownloaderPath() const; // of the edition's own among them
    static std::string getLanguageSuffix();
    void getOldDirectory(std::vector<std::string>& folders) const; // adds those of the last five numbers
    void addLanguageSearchPaths(); // downloaded files first, then the edition's, then the packaged ones

    // From the server's configuration
    void setUpdateUrlPrefix(const char* text);                       // null changes nothing
    void insertVersionToMap(int number, const std::string& version); // the first one of a number stays
    std::string getRemoteVersion() const;                            // "0.0.0": none announced
    std::string getResourceVersion() const { return getRemoteVersion(); }
    std::string getManifest() const; // the address of the remote manifest

    // The expansion file; the Java side downloads it.
    Signal<float> obbProgressed; // percent
    Signal<int> obbFailed;       // the state that Java reports
    Signal<> obbFinished;
    Signal<bool> loginDue; // after that; whether files have come in this run: then the game starts anew
    int getObbDownloadState() const { return m_obbState; }
    bool ObbDownloadFinish() const { return m_obbState == 1; }
    void setObbDownloadState(int state, int detail);
    void setObbDownloadProgress(int done, int total);
    // Whether the login has gone on after that check. Whoever goes on sets it.
    bool IsConnectServer() const { return m_isConnected; }
    void setIsConnectServer(bool connected) { m_isConnected = connected; }
    void Update(float /*seconds*/) {}

private:
    std::map<int, std::string> m_versions; // by resource number
    std::string m_urlPrefix;
    int m_obbState = 1;
    bool m_obbSeen = false, m_isConnected = false;
};
