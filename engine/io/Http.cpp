#include "engine/io/Http.h"

#include <algorithm>
#include <condition_variable>
#include <cstdio>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Platform.h"
#include "engine/io/HttpConnection.h"

// What the worker knows of a request: no counted objects, they belong to the main thread.
struct HttpClient::Job {
    HttpTransfer transfer;
    HttpResult result;
    std::vector<uint8_t> body;
    std::map<std::string, std::string> headers;

    std::stop_source stop;
    std::recursive_mutex hooks;  // held while a hook of the request runs, which may cancel the request itself

    void cancel() {
        std::lock_guard lock(hooks);
        stop.request_stop();
    }
    // Runs a hook unless the request has been cancelled.
    template <class Hook>
    bool call(Hook&& hook) {
        std::lock_guard lock(hooks);
        if (stop.stop_requested()) return false;
        hook();
        return true;
    }
};

struct HttpClient::State {
    struct Sent {
        Ref<HttpRequest> request;
        Ref<Object> target;
        std::shared_ptr<Job> job;
    };
    std::vector<Sent> sent;  // not yet answered

    std::mutex mutex;
    std::condition_variable_any wake;
    std::deque<std::shared_ptr<Job>> waiting;
    std::jthread worker;

    void work(const std::stop_token& stop) {
        HttpConnection connection;
        while (true) {
            std::shared_ptr<Job> job;
            {
                std::unique_lock lock(mutex);
                if (!wake.wait(lock, stop, [this] { return !waiting.empty(); })) return;
                job = std::move(waiting.front());
                waiting.pop_front();
            }
            job->result = connection.perform(job->transfer, job->stop.get_token());
            runOnMainThread([job] { HttpClient::get().finish(*job); });
        }
    }
};

static void addHeader(std::map<std::string, std::string>& headers, std::string_view line) {
    if (line.starts_with("HTTP/")) headers.clear();  // those of a redirection
    auto colon = line.find(':');
    if (colon == line.npos) return;
    std::string name(line.substr(0, colon));
    for (char& c : name)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    line.remove_prefix(std::min(line.find_first_not_of(" \t", colon + 1), line.size()));
    headers[name] = line.substr(0, line.find_last_not_of(" \t\r\n") + 1);
}

static bool isSuccess(int status) { return status >= 200 && status < 300; }

// Some send a part at a time, however much was asked for.
static bool endsEarly(const std::map<std::string, std::string>& headers) {
    long long first = 0, last = 0, size = 0;
    const auto range = headers.find("content-range");
    return range != headers.end() &&
           std::sscanf(range->second.c_str(), "bytes %lld-%lld/%lld", &first, &last, &size) == 3 && last + 1 < size;
}

std::string HttpResponse::getVersion() const {
    auto tag = headers.find("etag"), date = headers.find("last-modified");
    if (tag != headers.end() && !tag->second.starts_with("W/")) return tag->second;  // weak ones let bytes differ
    return date == headers.end() ? "" : date->second;
}

HttpClient& HttpClient::get() {
    static HttpClient client;
    return client;
}

HttpClient::HttpClient() : state_(std::make_unique<State>()) {}
HttpClient::~HttpClient() { stop(); }

void HttpClient::send(HttpRequest* request) {
    auto job = std::make_shared<Job>();
    HttpTransfer& transfer = job->transfer;
    transfer.url = request->url;
    transfer.offset = request->resumeFrom;
    if (transfer.offset > 0 && !request->resumeVersion.empty())
        transfer.headers.push_back("If-Range: " + request->resumeVersion);
    transfer.headersOnly = static_cast<bool>(request->callRequestSizeCallBack);
    transfer.connectMilliseconds = 30'000;
    transfer.totalMilliseconds = static_cast<int>(std::min(request->timeoutSeconds, 1'000'000L)) * 1000;
    transfer.stallSeconds = 20;
    transfer.header = [job = job.get()](std::string_view line) { addHeader(job->headers, line); };
    transfer.write = [job = job.get(), write = request->write, largest = request->largestBody](
                         std::string_view data, int64_t position, int status) {
        std::size_t taken = data.size();
        if (write && isSuccess(status))
            job->call([&] { taken = write(data, position); });
        else if (job->body.size() + taken <= largest)
            job->body.insert(job->body.end(), data.begin(), data.end());
        else
            taken = 0;
        return taken;
    };
    if (request->progress)
        transfer.progress = [job = job.get(), report = request->progress](const HttpTransfer::Progress& progress) {
            job->call([&] { report(progress.total, progress.now); });
        };

    state_->sent.push_back({request, request->completion.getTarget(), job});
    {
        std::lock_guard lock(state_->mutex);
        state_->waiting.push_back(std::move(job));
    }
    state_->wake.notify_one();
    if (!state_->worker.joinable())
        state_->worker = std::jthread([state = state_.get()](const std::stop_token& stop) { state->work(stop); });
}

void HttpClient::finish(Job& job) {
    auto found = std::ranges::find(state_->sent, &job, [](const auto& sent) { return sent.job.get(); });
    if (found == state_->sent.end()) return;  // cancelled
    State::Sent sent = std::move(*found);
    state_->sent.erase(found);

    HttpRequest* request = sent.request;
    auto* response = make<HttpResponse>();
    response->request = request;
    response->status = job.result.status ? job.result.status : -1;
    response->succeeded = !job.result.error && isSuccess(job.result.status) && !endsEarly(job.headers);
    response->error = std::move(job.result.message);
    response->body = std::move(job.body);
    response->headers = std::move(job.headers);
    if (request->callRequestSizeCallBack && response->succeeded && job.result.length >= 0) {
        bool whole = job.result.status != 206;  // the server doesn't know about offsets
        int64_t size = job.result.length - (whole ? request->resumeFrom : 0);
        request->callRequestSizeCallBack(std::max<int64_t>(0, size), request);
    }
    request->completion(this, response);
}

// All requests when null.
void HttpClient::cancelAll(HttpRequest* request) {
    std::vector<State::Sent>
        cancelled;  // lives on for a moment: the last reference may end somebody who cancels as well
    auto isMeant = [&](const State::Sent& sent) { return !request || sent.request == request; };
    std::ranges::copy_if(state_->sent, std::back_inserter(cancelled), isMeant);
    std::erase_if(state_->sent, isMeant);
    for (const auto& sent : cancelled) sent.job->cancel();
}

void HttpClient::cancel(HttpRequest* request) {
    if (request) cancelAll(request);
}

void HttpClient::stop() {
    cancelAll(nullptr);
    state_->worker = {};  // waits for it
    std::lock_guard lock(state_->mutex);
    state_->waiting.clear();
}
