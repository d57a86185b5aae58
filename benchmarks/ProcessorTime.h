#pragma once
#include <ctime>

// Seconds that this thread has kept a processor busy. Other programs, and the threads of a graphics driver, do not
// count.
inline double ProcessorTime(clockid_t of = CLOCK_THREAD_CPUTIME_ID)
{
    timespec time;
    clock_gettime(of, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
