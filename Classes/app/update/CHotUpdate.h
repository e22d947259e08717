#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "Classes/app/update/UpdateList.h"
#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"
#include "engine/base/Method.h"

class DigestJob;
class HttpClient;
class HttpRequest;
class HttpResponse;
class Node;

// Brings the game's content up to date from the update server, and repairs it. Transfers and digests run on other
// threads. A downloaded package is mounted only when it has the digest that the server's list names.
//
//   CHotUpdate::getInstancePtr()->setCallback(method(this, &DownloadScene::onHotUpdateCallback));
//   CHotUpdate::getInstancePtr()->startUpdate("download_files.txt", this);
//
// The setting "update.address" is what the addresses of the server's files begin with. Without one there is no update.
class CHotUpdate : public Object, public CSingleton<CHotUpdate> {
public:
    CHotUpdate();
    ~CHotUpdate() override;

    // Gets a result and a value. 0, 0: nothing new. 2, 0: a newer version is in place. 1: failed, with the HTTP status,
    // or 0 when a file came that isn't the wanted one, or the update can't be recorded.
    void setCallback(const Method<int, int>& callback) { callback_ = callback; }

    void startUpdate(const std::string& listName, Node* parent);  // shows its progress on the parent
    void recoverAll();                                            // fetches all downloaded files anew
    void dowloadSingleFile(const std::string& name, Node* parent);
    void startDownloadFile();  // the next one of an update, from where it was interrupted

    // ---- Versions: up to four numbers, "1.0.12"
    std::string getLocalVersion();
    std::string getServerVersion() const;
    bool checkversion() const;            // whether this device has what the server had when last asked
    PROPERTY(std::string, UpdateVersion)  // stands for the server's version, unless ""

    float getSevrerFileTotalSize() const { return serverFileInfos_.getTotalSize(); }  // of all on offer, in MB

private:
    enum class State { Done, Version, List, Files, BadFile, Single };  // what the transfer under way fetches
    struct Receiver;

    // ---- Transfers
    void dowloadFile(const std::string& name, int64_t resumeFrom = 0);
    void receiveFile(const std::string& name, bool resume);
    void httpFinishDownloadResponse(HttpClient* client, HttpResponse* response);
    void onFailure(int status, const std::string& error);
    void reStart();
    void stop();
    void listener();

    // ---- The steps of an update
    std::string readMainVersion();
    bool checkRemoveAll();
    void readServerList();
    void onText(const std::string& content);
    void onVersion();
    void onList();
    void checkLostFiles();
    bool recordFile(const std::string& name);
    void pickFiles();
    void downloadNext();
    void onFileDownLoadFinish(bool complete);
    bool keepFile(bool complete);
    bool synchroLocalVersion();
    void onAllFiles();

    // ---- Its end
    void checkBadFile();
    void downloadBadFiles();
    void onBadFileDownLoadFinish(bool complete);
    void finish();
    void onFinish(int result, int value);

    Method<int, int> callback_;
    Weak<Node> parentNode_;
    std::string listName_ = "download_files.txt", mainVersion_;
    std::string fetchedVersion_;  // the file that keeps it may not be writable
    UpdateList serverFileInfos_;
    std::unordered_set<std::string> localFiles_;
    std::vector<std::string> deleteList_;
    std::deque<std::string> downloadList_, badFiles_;
    std::vector<std::string> soundFiles_;  // those with the listed digest
    float totalDownSize_ = 0;              // in MB

    State state_ = State::Single;
    std::string curFileName_;
    Ref<HttpRequest> request_;
    std::shared_ptr<Receiver> receiver_;
    std::unique_ptr<DigestJob> digests_;
    std::atomic<double> progressTotal_ = 0, progressNow_ = 0;  // bytes of the transfer under way
    int retryCount_ = 0;
    int finishCode_ = 0;
    bool firstBatch_ = true;  // the player hasn't been asked yet
    bool stillBad_ = false;   // a file was fetched again in vain
    bool recoverMode_ = false;
};
