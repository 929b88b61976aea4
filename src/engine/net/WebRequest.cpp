#include "engine/net/WebRequest.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/object/Promise.h"

#include <curl/curl.h>

#include <cmath>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

// Runs all transfers on one thread.
class WebWorker {
public:
    static WebWorker& Instance() {
        static WebWorker worker;
        return worker;
    }

    int OnTheirWay() const { return m_numOnTheirWay; }

    void Send(const WebCall& call, WebRequest request, WebAnswer onAnswer) {
        if (!request.onLine) ++m_numOnTheirWay;
        const auto transfer = std::make_shared<Transfer>();
        transfer->call = call;
        transfer->request = std::move(request);
        transfer->onAnswer = std::move(onAnswer);
        {
            const std::lock_guard lock(m_mutex);
            m_waiting.push_back(transfer);
        }
        curl_multi_wakeup(m_multi);
    }

private:
    struct Transfer : std::enable_shared_from_this<Transfer> {
        WebRequest request;
        WebResponse response;
        WebCall call;
        WebAnswer onAnswer;
        curl_slist* headers = nullptr;
        char errorText[CURL_ERROR_SIZE] = "";
        bool hasWholeHead = false, isRefused = false;

        ~Transfer() { curl_slist_free_all(headers); }
    };

    WebWorker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
        m_thread = std::thread(&WebWorker::Run, this);
    }
    ~WebWorker() {
        m_isStopping = true;
        curl_multi_wakeup(m_multi);
        m_thread.join();
        for (const auto& [handle, transfer] : m_running) {
            curl_multi_remove_handle(m_multi, handle);
            curl_easy_cleanup(handle);
        }
        curl_multi_cleanup(m_multi);
    }

    void Run() {
        while (!m_isStopping) {
            std::vector<std::shared_ptr<Transfer>> started;
            {
                const std::lock_guard lock(m_mutex);
                started.swap(m_waiting);
            }
            for (const auto& transfer : started) Start(transfer);

            int running = 0, left = 0;
            curl_multi_perform(m_multi, &running);
            while (const CURLMsg* message = curl_multi_info_read(m_multi, &left))
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            curl_multi_poll(m_multi, nullptr, 0, 1000, nullptr);
        }
    }

    void Start(const std::shared_ptr<Transfer>& transfer) {
        const WebRequest& request = transfer->request;
        CURL* handle = curl_easy_init();
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        set(CURLOPT_URL, request.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, request.followRedirects ? 1L : 0L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_USERAGENT, "Halcyra");
        set(CURLOPT_ACCEPT_ENCODING, "");
        if (request.timeout > 0)
            set(CURLOPT_TIMEOUT_MS, std::lround(std::max(request.timeout, 0.001f) * 1000));
        else { // a dead line would never end
            constexpr long k_silentSeconds = 30;
            set(CURLOPT_LOW_SPEED_LIMIT, 1L);
            set(CURLOPT_LOW_SPEED_TIME, k_silentSeconds);
        }
        set(CURLOPT_ERRORBUFFER, transfer->errorText);
        if (request.method != "GET") {
            set(CURLOPT_POSTFIELDS, request.body.data());
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        }

        // A name without a value keeps the library from adding its own.
        const auto add = [&](const std::string& line) {
            // No headers inside a value.
            const std::string oneLine = line.substr(0, line.find_first_of("\r\n"));
            transfer->headers = curl_slist_append(transfer->headers, oneLine.c_str());
        };
        add("Expect:");
        add("Content-Type:");
        for (const auto& [name, value] : request.headers)
            add(value.empty() ? name + ";" : name + ": " + value);
        set(CURLOPT_HTTPHEADER, transfer->headers);

        set(CURLOPT_WRITEFUNCTION, &WebWorker::OnBody);
        set(CURLOPT_WRITEDATA, transfer.get());
        set(CURLOPT_HEADERFUNCTION, &WebWorker::OnHeader);
        set(CURLOPT_HEADERDATA, transfer.get());
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &WebWorker::OnProgress);
        set(CURLOPT_XFERINFODATA, transfer.get());
        m_running[handle] = transfer;
        curl_multi_add_handle(m_multi, handle);
    }

    void Finish(CURL* handle, CURLcode result) {
        const auto entry = m_running.extract(handle);
        const std::shared_ptr<Transfer> transfer = entry.mapped();
        WebResponse& response = transfer->response;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        response.status = static_cast<int>(status);
        if (result == CURLE_OK && !transfer->hasWholeHead)
            result = CURLE_GOT_NOTHING; // the library takes it for empty
        response.isNetworkFailure = result != CURLE_OK;
        response.isTimeout = result == CURLE_OPERATION_TIMEDOUT;
        response.isCut =
            result == CURLE_GOT_NOTHING || result == CURLE_PARTIAL_FILE || result == CURLE_RECV_ERROR;
        if (response.isNetworkFailure)
            response.error = transfer->errorText[0] ? transfer->errorText : curl_easy_strerror(result);
        else if (response.IsHttpError())
            response.error = "HTTP status " + std::to_string(status);
        curl_multi_remove_handle(m_multi, handle);
        curl_easy_cleanup(handle);

        MainThread::Post([this, transfer] {
            if (!transfer->request.onLine) --m_numOnTheirWay;
            if (transfer->onAnswer && !transfer->call.m_state->isAbandoned)
                transfer->onAnswer(transfer->response);
        });
    }

    static std::size_t OnBody(const char* data, std::size_t, std::size_t size, Transfer* transfer) {
        std::string& body = transfer->response.body;
        if (body.size() + size > transfer->request.mostBytes) {
            body = {}; // nobody must try to read it
            return 0;  // ends the transfer
        }
        body.append(data, size);
        if (transfer->request.onLine && !transfer->isRefused) TakeLines(body, transfer->shared_from_this());
        return size;
    }

    // What follows the last line break waits for its end.
    static void TakeLines(std::string& text, const std::shared_ptr<Transfer>& transfer) {
        const std::size_t end = text.rfind('\n');
        if (end == std::string::npos) return;
        MainThread::Post([transfer, lines = Split(std::string_view(text).substr(0, end), '\n')] {
            for (const std::string& line : lines)
                if (!transfer->call.m_state->isAbandoned) transfer->request.onLine(line);
        });
        text.erase(0, end + 1);
    }

    static std::size_t OnHeader(const char* data, std::size_t, std::size_t size, Transfer* transfer) {
        const std::string_view line = Trim({data, size});
        transfer->hasWholeHead = line.empty();
        const std::size_t colon = line.find(':');
        WebHeaders& headers = transfer->response.headers;
        if (line.starts_with("HTTP/")) {
            headers.Clear(); // those before belong to a redirect
            transfer->isRefused = line.find(" 2") == std::string_view::npos;
        } else if (colon != std::string_view::npos)
            headers.Set(std::string(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1))));
        return size;
    }

    static int OnProgress(Transfer* transfer, curl_off_t expected, curl_off_t received, curl_off_t,
                          curl_off_t) {
        transfer->call.m_state->expected = expected;
        transfer->call.m_state->received = received;
        return transfer->call.m_state->isAbandoned;
    }

    CURLM* m_multi;
    std::mutex m_mutex;
    std::vector<std::shared_ptr<Transfer>> m_waiting;     // not yet seen by the thread
    std::map<CURL*, std::shared_ptr<Transfer>> m_running; // the thread's own
    std::atomic<bool> m_isStopping = false;
    std::atomic<int> m_numOnTheirWay = 0;
    std::thread m_thread;
};

std::string WebResponse::Header(const std::string& name) const {
    for (const auto& [key, value] : headers)
        if (EqualsIgnoringCase(key, name)) return value;
    return {};
}

void WebCall::Abandon() {
    m_state->isAbandoned = true;
}

float WebCall::Progress() const {
    const std::int64_t expected = m_state->expected;
    return expected > 0 ? static_cast<float>(static_cast<double>(m_state->received) / expected) : 0;
}

static std::map<std::string, WebRoute> s_webRoutes;

void SetWebRoute(const std::string& addressStart, WebRoute route) {
    s_webRoutes[addressStart] = std::move(route);
}

bool IsWaitingForWeb() {
    return WebWorker::Instance().OnTheirWay() > 0;
}

WebCall SendWebRequest(WebRequest request, std::function<void(const WebResponse&)> onAnswer) {
    WebCall call;
    const WebSend send = [call](WebRequest toSend, WebAnswer whenAnswered) {
        WebWorker::Instance().Send(call, std::move(toSend), std::move(whenAnswered));
    };
    for (const auto& [start, route] : s_webRoutes)
        if (request.url.starts_with(start)) {
            route(std::move(request), send, std::move(onAnswer));
            return call;
        }
    send(std::move(request), std::move(onAnswer));
    return call;
}

Promise<WebResponse> FetchWeb(WebRequest request) {
    Promise<WebResponse> answer;
    SendWebRequest(std::move(request),
                   [answer](const WebResponse& response) mutable { answer.Resolve(response); });
    return answer;
}

} // namespace engine
