#pragma once
#include <sys/resource.h>

#include <csignal>

// While it lasts, this process can write nothing into any file.
struct FullDisk {
    rlimit before{};
    void (*const handler)(int) = std::signal(SIGXFSZ, SIG_IGN);

    FullDisk()
    {
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit nothing{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk()
    {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, handler);
    }
};
