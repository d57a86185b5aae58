// Runs the cases and watches their log: it is printed only for a case that fails, and a warning or an error that the
// case has not announced makes it fail.
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>
#include <spdlog/spdlog.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <deque>
#include <filesystem>
#include <iostream>
#include <set>

#include "engine/drive/Troubles.h"

namespace {

// Brings two streams together for the case that is running: log lines arrive in Hear, and results
// of checks in the log_ methods of doctest. Both meet in b_failed, which stops the collecting of
// lines and decides whether End prints them.
class LogWatch : public doctest::IReporter {
public:
    explicit LogWatch(const doctest::ContextOptions&) {}
    // Static, as doctest makes the listener itself and main has no other way to ask it.
    static inline bool b_foundNone = false;  // no case fits the filters

private:
    static constexpr size_t mostLines = 30, mostTroubles = 10;
    static constexpr unsigned mostSeconds = 600;  // a case that takes longer says so by doctest::timeout
    const doctest::TestCaseData* running = nullptr;
    std::deque<std::string> lastLines;
    std::set<std::string> troubles;
    bool b_failed = false;
    int listener = 0;

    void Hear(engine::LogKind kind, const std::string& line)
    {
        // Picked by the number of the kind, so the order must be that of LogKind.
        constexpr const char* marks[] = {"", "[warning] ", "[error] "};
        const std::string marked = marks[int(kind)] + line.substr(0, 300);
        // Kept before the check below can fail the case, so an unannounced warning is itself the
        // last line printed. After a failure nothing is added, and the lines that led to it are
        // not pushed out.
        if (!b_failed) lastLines.push_back(marked);
        if (lastLines.size() > mostLines) lastLines.pop_front();

        if (!engine::Troubles::IsUnannounced(kind, line) || troubles.size() == mostTroubles) return;
        // The same line is reported once in a case, however often it is logged.
        if (troubles.insert(line).second)
            ADD_FAIL_CHECK_AT(running->m_file.c_str(), running->m_line, "not announced with ExpectTrouble: ", marked);
    }

    void Begin()
    {
        engine::Troubles::ForgetAnnounced();
        lastLines.clear();
        troubles.clear();
        b_failed = false;
        // A new alarm replaces the one before, so each pass through a case has the full time.
        alarm(running->m_timeout > 0 ? unsigned(running->m_timeout) : mostSeconds);
    }
    void End() const
    {
        if (!b_failed || lastLines.empty()) return;
        std::cout << "The log up to the first failure:\n";
        for (const std::string& line : lastLines) std::cout << "    " << line << '\n';
    }

    void test_case_start(const doctest::TestCaseData& testCase) override
    {
        running = &testCase;
        listener = engine::ListenToLog([this](engine::LogKind kind, const std::string& line) { Hear(kind, line); });
        Begin();
    }
    void test_case_reenter(const doctest::TestCaseData&) override
    {
        // doctest enters a case again for each path through its subcases. Every pass prints and
        // clears its own log.
        End();
        Begin();
    }
    void test_case_end(const doctest::CurrentTestCaseStats&) override
    {
        // Otherwise the alarm could still go off after the case has ended.
        alarm(0);
        engine::StopListeningToLog(listener);
        End();
    }
    void test_case_exception(const doctest::TestCaseException&) override { b_failed = true; }
    void log_assert(const doctest::AssertData& assertion) override { b_failed |= assertion.m_failed; }
    void log_message(const doctest::MessageData& message) override
    {
        // A mere MESSAGE has the severity of a warning and does not count as a failure.
        b_failed |= !(message.m_severity & doctest::assertType::is_warn);
    }

    void report_query(const doctest::QueryData&) override {}
    void test_run_start() override {}
    void test_run_end(const doctest::TestRunStats& run) override { b_foundNone = run.numTestCasesPassingFilters == 0; }
    void subcase_start(const doctest::SubcaseSignature&) override {}
    void subcase_end() override {}
    void test_case_skipped(const doctest::TestCaseData&) override {}
};

}  // namespace

// A listener runs beside whichever reporter is chosen on the command line.
REGISTER_LISTENER("log", 1, LogWatch);

int main(int count, char** arguments)
{
    // Paths such as docs/ and tools/ are then found wherever the program is started.
    std::filesystem::current_path(PROJECT_FOLDER);
    setenv("no_proxy", "*", 1);  // the servers of the tests run on this machine
    spdlog::set_level(spdlog::level::off);
    std::signal(SIGALRM, [](int) { std::abort(); });  // doctest then names the case that hangs
    const int result = doctest::Context(count, arguments).run();
    // doctest takes a run without any case for a success. A mistyped name would then look as if
    // its case had passed, so this is turned into a failure, but only when a name was asked for.
    const bool b_byName = std::any_of(arguments, arguments + count, [](std::string_view argument) {
        return argument.starts_with("-tc=") || argument.starts_with("--test-case=");
    });
    if (!b_byName || !LogWatch::b_foundNone) return result;
    std::cout << "No case has that name.\n";
    return 1;
}
