#include "Classes/sdk/kit/CCHTTPRequest.h"

#include <algorithm>
#include <climits>
#include <fstream>

#include "engine/base/Scheduler.h"
#include "engine/scene/Director.h"

namespace velthars {
namespace {

constexpr int kUsualTimeout = 10;  // seconds

// The last pair ends with "&" too.
std::string formBody(const std::map<std::string, std::string>& values) {
    std::string body;
    for (const auto& [name, value] : values) body += urlEscaped(name) + "=" + urlEscaped(value) + "&";
    return body;
}

}  // namespace

CCHTTPRequest* CCHTTPRequest::createWithUrl(CCHTTPRequestDelegate* delegate, const std::string& url, Verb verb) {
    auto* request = make<CCHTTPRequest>();
    request->initWithDelegate(delegate, url, verb);
    return request;
}

bool CCHTTPRequest::initWithDelegate(CCHTTPRequestDelegate* delegate, const std::string& url, Verb verb) {
    delegate_ = delegate;
    return initWithUrl(url, verb);
}

bool CCHTTPRequest::initWithUrl(const std::string& url, Verb verb) {
    transfer_ = {.url = url, .userAgent = "libcurl", .cookieFile = ""};
    if (verb == Verb::Post) transfer_.body = "";
    setTimeout(kUsualTimeout);
    return true;
}

void CCHTTPRequest::setPOSTData(std::string_view data) {
    postValues_.clear();
    if (!data.empty()) transfer_.body = data;
}

void CCHTTPRequest::addFormFile(const std::string& name, const std::string& path, const std::string& contentType) {
    transfer_.form.push_back({.name = name, .path = path, .contentType = contentType});
}

void CCHTTPRequest::addFormContents(const std::string& name, const std::string& value) {
    transfer_.form.push_back({.name = name, .text = value});
}

void CCHTTPRequest::setAcceptEncoding(Encoding encoding) {
    transfer_.acceptEncoding = encoding == Encoding::Gzip      ? "gzip"
                               : encoding == Encoding::Deflate ? "deflate"
                                                               : "identity";
}

void CCHTTPRequest::setTimeout(int seconds) {
    transfer_.connectMilliseconds = transfer_.totalMilliseconds = std::clamp(seconds, 0, INT_MAX / 1000) * 1000;
}

bool CCHTTPRequest::start() {
    if (state_ != State::Idle) return false;
    state_ = State::InProgress;
    if (!postValues_.empty()) transfer_.body = formBody(postValues_);
    worker_ = std::jthread([this, transfer = transfer_](const std::stop_token& stop) { onRequest(transfer, stop); });

    Scheduler& scheduler = director().getScheduler();
    scheduler.scheduleUpdate(this);
    // The timer's share is what keeps the request alive.
    scheduler.schedule([self = Ref(this)] { self->checkCURLState(); }, 0, Scheduler::kForever, 0, false, this);
    return true;
}

void CCHTTPRequest::onRequest(HttpTransfer transfer, const std::stop_token& stop) {
    transfer.write = [this](std::string_view data, int64_t, int) { return onWriteData(data); };
    transfer.header = [this](std::string_view line) { onWriteHeader(line); };
    arriving_.result = HttpConnection().perform(transfer, stop);
    workerDone_ = true;
}

std::size_t CCHTTPRequest::onWriteData(std::string_view data) {
    arriving_.data += data;
    return data.size();
}

void CCHTTPRequest::onWriteHeader(std::string_view line) { arriving_.headers.emplace_back(line); }

void CCHTTPRequest::update(float) {
    if (state_ != State::InProgress || !workerDone_) return;
    response_ = std::move(arriving_);
    state_ = getErrorCode() ? State::Failed : State::Completed;
    if (!delegate_) return;
    if (state_ == State::Completed)
        delegate_->requestFinished(this);
    else
        delegate_->requestFailed(this);
}

void CCHTTPRequest::checkCURLState() {
    if (state_ != State::InProgress && workerDone_) director().getScheduler().unscheduleAll(this);
}

void CCHTTPRequest::cancel() {
    delegate_ = nullptr;
    if (state_ == State::Idle || state_ == State::InProgress) state_ = State::Cancelled;
    worker_.request_stop();
}

void CCHTTPRequest::cleanup() {
    if (state_ == State::InProgress) cancel();
    state_ = State::Cleaned;
    transfer_.body.reset();
    std::string().swap(response_.data);
}

std::string CCHTTPRequest::getResponseHeadersString() const {
    std::string text;
    for (const auto& line : response_.headers) text += line;
    return text;
}

std::string CCHTTPRequest::getCookieString() const {
    std::string text;
    for (const auto& line : response_.result.cookies) text += line + "\n";
    return text;
}

std::size_t CCHTTPRequest::saveResponseData(const std::string& path) const {
    std::ofstream file(path, std::ios::binary);
    file << response_.data;
    file.close();
    return file ? response_.data.size() : 0;
}

CCHTTPRequest* CCNetwork::createHTTPRequest(CCHTTPRequestDelegate* delegate, const std::string& url,
                                            CCHTTPRequest::Verb verb) {
    auto* request = CCHTTPRequest::createWithUrl(delegate, url, verb);
    request->start();
    return request;
}

}  // namespace velthars
