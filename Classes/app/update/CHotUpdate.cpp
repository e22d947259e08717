#include "Classes/app/update/CHotUpdate.h"

#include <algorithm>
#include <filesystem>

#include "Classes/app/update/CPanelProgress.h"
#include "Classes/app/update/CProgressProxy.h"
#include "Classes/app/update/DigestJob.h"
#include "Classes/app/update/UpdateFolder.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Utils.h"
#include "Classes/net/netLoadingLayer.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "Classes/ui/tipS.h"
#include "engine/base/Platform.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/PartialFile.h"
#include "engine/io/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"

static const Hook tellVersion(&Hooks::localVersion, [] { return CHotUpdate::getInstancePtr()->getLocalVersion(); });

namespace {

constexpr const char* kVersion = "version.txt";
constexpr const char* kLocalVersion = "local_version.txt";
constexpr const char* kLocalFiles = "local_download_files.txt";
constexpr int kMostRetries = 2;  // of one file
constexpr int kWifi = 2;

const std::string& findOutNetHotUpAddr() { return Settings::get().text("update.address"); }
bool isSuccess(int status) { return status >= 200 && status <= 206; }

void remove(const std::string& path) {
    std::error_code missing;
    std::filesystem::remove(path, missing);
}

CPanelProgress* progressPanel() {
    return dynamic_cast<CPanelProgress*>(CPanelManager::getInstancePtr()->get("PanelProgress"));
}

// It lies above all dialogs.
void showProgress(bool shown) {
    if (auto* panel = progressPanel()) panel->setVisible(shown);
}

void exitGame(Node*) { director().getView()->close(); }

// Native libraries take effect with the next start.
void askToEnd() {
    commonSetting::destoryCommonSettingLayer();
    commonSetting::createCommonSettingLayer(text("HotUpdate_find_dylib_download"), &exitGame, {}, true, 30, true);
}

}  // namespace

// Takes a file as it comes, on the client's thread, and digests it on the way.
struct CHotUpdate::Receiver {
    explicit Receiver(const std::string& path) : file(path) {}

    std::size_t writeData(std::string_view piece, int64_t position) {
        if (position != digested) {  // goes on where another transfer ended, or begins anew
            if (position > file.size() || !file.cut(position)) return 0;
            md5.setByFilePath(file.getPath());
        }
        if (!file.put(piece, position)) return 0;
        md5.update(piece);
        digested = file.size();
        return piece.size();
    }

    PartialFile file;
    MD5 md5;
    int64_t digested = -1;
};

CHotUpdate::CHotUpdate() = default;
CHotUpdate::~CHotUpdate() { HttpClient::get().cancel(request_); }

// ---- Versions and lists

std::string CHotUpdate::readMainVersion() {
    std::string text = Files::get().getFileContent("mianversion.txt");
    return mainVersion_ = text.substr(0, text.find_first_of("\r\n"));
}

std::string CHotUpdate::getLocalVersion() {
    std::string version = UpdateFolder::getVersionFormVersionFile(kLocalVersion);
    return version.empty() ? readMainVersion() : version;
}

std::string CHotUpdate::getServerVersion() const {
    if (!getUpdateVersion().empty()) return getUpdateVersion();
    return fetchedVersion_.empty() ? UpdateFolder::getVersionFormVersionFile(kVersion) : fetchedVersion_;
}

bool CHotUpdate::checkversion() const {
    std::string local = UpdateFolder::getVersionFormVersionFile(kLocalVersion), server = getServerVersion();
    if (local.empty()) local = mainVersion_;
    logLine("local version = %s \n server version = %s", local, server);
    return compareVersions(local, server) >= 0;
}

// A new app carries newer content than was downloaded for the old one.
bool CHotUpdate::checkRemoveAll() {
    std::string local = UpdateFolder::getVersionFormVersionFile(kLocalVersion);
    if (local.empty() || compareVersions(local, mainVersion_) >= 0) return false;
    UpdateFolder::removeAllZpk();
    remove(UpdateFolder::path(kLocalVersion));
    remove(UpdateFolder::path(kLocalFiles));
    return true;
}

void CHotUpdate::readServerList() {
    serverFileInfos_ = {};
    serverFileInfos_.parseServerDownloadFile(UpdateFolder::read(listName_));
}

// ---- Transfers, one at a time

void CHotUpdate::stop() {
    HttpClient::get().cancel(request_);
    request_ = nullptr;
    receiver_ = nullptr;
    digests_ = nullptr;
    director().getScheduler().unschedule(method(this, &CHotUpdate::listener));
}

void CHotUpdate::dowloadFile(const std::string& name, int64_t resumeFrom) {
    curFileName_ = name;
    progressTotal_ = progressNow_ = 0;
    HttpClient::get().cancel(request_);
    request_ = HttpRequest::create(format("%s%s?timestamp=%lld", findOutNetHotUpAddr(), name, platform().seconds()));
    request_->completion = method(this, &CHotUpdate::httpFinishDownloadResponse);
    request_->resumeFrom = resumeFrom;
    request_->progress = [this](double total, double now) {
        progressTotal_ = total;
        progressNow_ = now;
    };
    if (receiver_)
        request_->write = [receiver = receiver_](std::string_view piece, int64_t position) {
            return receiver->writeData(piece, position);
        };
    logLine("download urlFinal = %s， resumeFrom = %lld", request_->url, resumeFrom);
    HttpClient::get().send(request_);
    director().getScheduler().schedule(method(this, &CHotUpdate::listener), 0.1f);
}

// Straight to disk, into a file beside its place.
void CHotUpdate::receiveFile(const std::string& name, bool resume) {
    std::string part = UpdateFolder::partPath(name);
    if (!resume) remove(part);
    receiver_ = std::make_shared<Receiver>(part);
    dowloadFile(name, receiver_->file.size());
}

void CHotUpdate::startDownloadFile() {
    if (downloadList_.empty()) return;
    const std::string name = downloadList_.front();
    receiveFile(name, name.find(".framework") == std::string::npos);
}

void CHotUpdate::httpFinishDownloadResponse(HttpClient*, HttpResponse* response) {
    bool resumed = response->request->resumeFrom > 0;
    request_ = nullptr;
    if (state_ == State::Files || state_ == State::BadFile) {
        if (response->status == 416 && resumed) {  // what is here is no beginning of the file
            return receiveFile(curFileName_, false);
        }
        if (!isSuccess(response->status)) return onFailure(response->status, response->error);
        if (state_ == State::BadFile) return onBadFileDownLoadFinish(response->succeeded);
        return onFileDownLoadFinish(response->succeeded);
    }

    if (!response->succeeded)  // cut off is as good as no answer
        return onFailure(isSuccess(response->status) ? -1 : response->status, response->error);
    onText({response->body.begin(), response->body.end()});
}

void CHotUpdate::onText(const std::string& content) {
    const bool isVersion = curFileName_ == kVersion;
    if ((isVersion || state_ == State::List) && !beginsWithVersion(content)) {
        logWarning("Something else came in place of %s", curFileName_);
        return onFinish(1, 0);
    }
    if (isVersion) fetchedVersion_ = content.substr(0, content.find_first_of("\r\n"));
    if (!UpdateFolder::write(curFileName_, content) && !isVersion) return onFinish(1, 0);
    if (state_ == State::Version)
        onVersion();
    else if (state_ == State::List)
        onList();
    else
        onFinish(2, 0);
}

void CHotUpdate::onFailure(int status, const std::string& error) {
    if (status == -1 && commonSetting::createCommonSettingLayer(
                            text("NetError", status, error), method(this, &CHotUpdate::reStart), {}, true, 24, false))
        return showProgress(false);  // the player decides when to go on
    onFinish(1, status);
    if (status == 408) tipS::create("请求超时！", 0);
}

void CHotUpdate::reStart() {
    commonSetting::destoryCommonSettingLayer();
    showProgress(true);
    if (state_ == State::Files)
        startDownloadFile();
    else if (state_ == State::BadFile)
        downloadBadFiles();
    else
        dowloadFile(curFileName_);
}

void CHotUpdate::dowloadSingleFile(const std::string& name, Node* parent) {
    stop();
    state_ = State::Single;
    parentNode_ = parent;
    if (findOutNetHotUpAddr().empty()) return onFinish(0, 0);
    if (parent) CProgressProxy::getInstancePtr()->getOrCreate(parent, text("loadingTip2"));
    dowloadFile(name);
}

void CHotUpdate::listener() {
    auto* panel = progressPanel();
    if (!panel) return;
    constexpr double kMegabyte = 1 << 20;
    double total = progressTotal_, now = progressNow_;
    panel->setTipEx(format("(%.2fM/%.2fM)", now / kMegabyte, total / kMegabyte));
    panel->setPercent(total > 0 ? static_cast<float>(now / total * 100) : 0);
}

// ---- The steps of an update

void CHotUpdate::startUpdate(const std::string& listName, Node* parent) {
    stop();
    recoverMode_ = false;
    parentNode_ = parent;
    listName_ = listName;
    downloadList_.clear();
    UpdateFolder::addResuorceToShearch();
    readMainVersion();
    checkRemoveAll();
    finishCode_ = 0;
    if (findOutNetHotUpAddr().empty()) {
        readServerList();
        return checkBadFile();
    }
    state_ = State::Version;
    dowloadFile(kVersion);
}

void CHotUpdate::onVersion() {
    readServerList();
    // Without its list nothing that was downloaded could be proved sound.
    bool listLost = serverFileInfos_.entries().empty() && !UpdateFolder::parseLocalDownloadFile().empty();
    if (checkversion() && !listLost) return checkBadFile();
    state_ = State::List;
    dowloadFile(listName_);
}

void CHotUpdate::onList() {
    readServerList();
    auto names = UpdateFolder::parseLocalDownloadFile();
    localFiles_ = {names.begin(), names.end()};
    checkLostFiles();
}

// Adopts files that came completely but were not recorded, because the game ended in between.
void CHotUpdate::checkLostFiles() {
    std::vector<std::string> names, paths;
    for (const auto& entry : serverFileInfos_.entries())
        for (const auto& name : entry.names) {
            if (serverFileInfos_.getMD5ByFileName(name).empty() || localFiles_.contains(storedName(name))) continue;
            UpdateFolder::setAside(name);
            if (!Utils::IsFileExist(UpdateFolder::partPath(name))) continue;
            names.push_back(name);
            paths.push_back(UpdateFolder::partPath(name));
        }
    digests_ = std::make_unique<DigestJob>(std::move(paths), [this, names](const auto& digests) {
        for (std::size_t i = 0; i < names.size(); ++i)
            if (serverFileInfos_.listsDigest(names[i], digests[i]) && UpdateFolder::moveIn(names[i]) &&
                !recordFile(names[i]))
                return onFinish(1, 0);
        pickFiles();
    });
}

bool CHotUpdate::recordFile(const std::string& name) {
    return !localFiles_.insert(storedName(name)).second ||
           UpdateFolder::appLineToFileEnd(kLocalFiles, storedName(name));
}

void CHotUpdate::pickFiles() {
    auto choice = pickDownloadFileLst(localFiles_, serverFileInfos_, getLocalVersion());
    downloadList_.assign(choice.downloadList.begin(), choice.downloadList.end());
    deleteList_ = std::move(choice.deleteList);
    totalDownSize_ = choice.totalDownSize;
    firstBatch_ = true;
    retryCount_ = 0;
    state_ = State::Files;
    downloadNext();
}

void CHotUpdate::downloadNext() {
    if (downloadList_.empty()) return onAllFiles();
    if (std::exchange(firstBatch_, false) && totalDownSize_ > 0 && parentNode_) {
        auto* panel = CProgressProxy::getInstancePtr()->getOrCreate(parentNode_, text("loadingTip2"));
        if (panel && platform().networkType() != kWifi) {
            panel->showDlg(true);  // its button calls startDownloadFile()
            return panel->setDownSize(totalDownSize_);
        }
    }
    startDownloadFile();
}

void CHotUpdate::onFileDownLoadFinish(bool complete) {
    if (!complete && ++retryCount_ <= kMostRetries) {  // begins anew
        remove(receiver_->file.getPath());
        return downloadNext();
    }
    if (!complete) tipS::create("下载文件出错", 0);
    keepFile(complete);
    if (curFileName_.find(".framework") != std::string::npos) {
        askToEnd();
        netLoadingLayer::destoryNetLoadingLayer();
    }
    if (!recordFile(curFileName_)) return onFinish(1, 0);  // a bad one too: the check at the end fetches it again
    downloadList_.pop_front();
    retryCount_ = 0;
    downloadNext();
}

// Moves the file that came into its place, if it is the listed one.
bool CHotUpdate::keepFile(bool complete) {
    auto receiver = std::exchange(receiver_, nullptr);
    if (receiver->digested < 0) receiver->file.cut(0);  // an empty one
    bool listed = serverFileInfos_.getMD5ByFileName(curFileName_).empty() ||
                  serverFileInfos_.listsDigest(curFileName_, receiver->md5.md5());
    bool sound = receiver->file.close() && complete && listed;
    if (sound && UpdateFolder::moveIn(curFileName_)) return true;
    remove(receiver->file.getPath());
    return false;
}

bool CHotUpdate::synchroLocalVersion() { return UpdateFolder::write(kLocalVersion, fetchedVersion_); }

void CHotUpdate::onAllFiles() {
    // The version last: with it the update counts as done.
    if (!UpdateFolder::removeDelFiles(std::exchange(deleteList_, {})) || !synchroLocalVersion()) return onFinish(1, 0);
    finishCode_ = 2;
    checkBadFile();
}

// ---- Its end

void CHotUpdate::checkBadFile() {
    auto names = UpdateFolder::parseLocalDownloadFile();
    std::vector<std::string> paths;
    for (const auto& name : names) paths.push_back(UpdateFolder::storedPath(name));
    digests_ = std::make_unique<DigestJob>(std::move(paths), [this, names = std::move(names)](const auto& digests) {
        badFiles_.clear();
        soundFiles_.clear();
        for (std::size_t i = 0; i < names.size(); ++i) {
            const std::string &name = names[i], &digest = serverFileInfos_.getMD5ByFileName(name);
            bool good = digest.empty() ? !digests[i].empty() || !serverFileInfos_.offers(name)
                                       : serverFileInfos_.listsDigest(name, digests[i]);
            if (!good) badFiles_.push_back(serverFileInfos_.getListedName(name));
            if (good && !digest.empty()) soundFiles_.push_back(name);
            TalkingDataManager::onCustomEvent("System_HotUpdate", "HotUpdate_state",
                                              good ? "HotUpdate_MD5_success" : "HotUpdate_MD5_default");
        }
        TalkingDataManager::onLoginEvent(badFiles_.empty() ? "Login_19" : "Login_20");
        if (findOutNetHotUpAddr().empty()) badFiles_.clear();  // there is nobody to ask for them
        stillBad_ = false;
        downloadBadFiles();
    });
}

void CHotUpdate::downloadBadFiles() {
    if (badFiles_.empty()) return finish();
    state_ = State::BadFile;
    UpdateFolder::removeFile(badFiles_.front());
    if (Scene* scene = director().getRunningScene())
        CProgressProxy::getInstancePtr()->getOrCreate(scene, text("loadingTip2"));
    receiveFile(badFiles_.front(), false);
}

void CHotUpdate::onBadFileDownLoadFinish(bool complete) {
    if (!keepFile(complete))
        stillBad_ = true;
    else if (!serverFileInfos_.getMD5ByFileName(curFileName_).empty())
        soundFiles_.push_back(storedName(curFileName_));
    badFiles_.pop_front();
    downloadBadFiles();
}

void CHotUpdate::finish() {
    state_ = State::Done;
    onFinish(stillBad_ ? 1 : finishCode_, 0);
    if (finishCode_ == 2) callScripts("reload()");
}

void CHotUpdate::onFinish(int result, int value) {
    stop();
    if (state_ != State::Single) {
        UpdateFolder::mount(soundFiles_);
        MyTools* tools = MyTools::GetInstance();
        if (result == 2 && std::exchange(tools->hotUpdateNeedClearSingle, false)) tools->delSingles();
    }
    CProgressProxy::getInstancePtr()->close();
    callback_(result, value);
    if (std::exchange(recoverMode_, false)) TalkingDataManager::onLoginEvent("Login_21");
}

void CHotUpdate::recoverAll() {
    TalkingDataManager::onLoginEvent("Login_18");
    stop();
    recoverMode_ = true;
    finishCode_ = 0;
    readServerList();
    // Nothing is thrown away that could not be had again.
    if (findOutNetHotUpAddr().empty() || serverFileInfos_.entries().empty()) return onFinish(0, 0);
    UpdateFolder::removeAllZpk();
    checkBadFile();
    TalkingDataManager::onLoginEvent("Login_21");
}
