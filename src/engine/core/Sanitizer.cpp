// Asked for by the address sanitizer, where there is one. It guesses the size of a library's thread-local block from
// the block's address. A few addresses mislead it, and its search for leaks then crashes as the program ends.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
