#include <benchmark/benchmark.h>
#include <spdlog/spdlog.h>

#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "app/FreshProcess.h"
#include "engine/display/WarmUp.h"

namespace {
// benchmarks [NAME...]: one line a benchmark, `name value unit`. What one
// counts in place of time goes into the counter "value", its unit into the label.
class OneLineEach : public benchmark::BenchmarkReporter {
public:
    bool b_failed = false;

private:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            if (run.error_occurred) {
                std::printf("%s failed: %s\n", run.run_name.function_name.c_str(), run.error_message.c_str());
                b_failed = true;
                continue;
            }
            const auto counted = run.counters.find("value");
            const bool b_time = counted == run.counters.end();
            // The time of the processor, unless a benchmark wants another one.
            const double time = run.run_name.time_type.empty() ? run.GetAdjustedCPUTime() : run.GetAdjustedRealTime();
            const std::string unit = b_time ? benchmark::GetTimeUnitString(run.time_unit) : run.report_label;
            std::printf("%s %.4g %s\n", run.run_name.function_name.c_str(), b_time ? time : double(counted->second),
                        unit.c_str());
            std::fflush(stdout);
        }
    }
};
}  // namespace

int main(int count, char** arguments)
{
    spdlog::set_level(spdlog::level::off);
    engine::WarmUp::Enable();  // as the game does
    if (count == 4 && arguments[1] == std::string("--fresh")) return FreshProcess::Main(arguments[2], arguments[3]);
    std::filesystem::current_path(PROJECT_FOLDER);

    std::string names;
    for (int i = 1; i < count; ++i) names += (names.empty() ? "" : "|") + std::string(arguments[i]);
    std::string program = arguments[0], filter = "--benchmark_filter=^(" + (names.empty() ? ".*" : names) + ")(/.*)?$";
    char* options[] = {program.data(), filter.data()};
    int optionCount = 2;
    benchmark::Initialize(&optionCount, options);

    OneLineEach reporter;
    return benchmark::RunSpecifiedBenchmarks(&reporter) > 0 && !reporter.b_failed ? 0 : 1;
}
