#pragma once
#include <string>
#include <vector>

/// Other programs, started without a shell. Throws std::system_error if one can't be started.
namespace process {

/// `program` is a path, or a name to be looked for in PATH. No folder: the present one.
void start(const std::string& program, const std::vector<std::string>& arguments = {},
           const std::string& folder = {});
/// Waits for the end and answers the exit code; 128 + the signal that ended it.
int run(const std::string& program, const std::vector<std::string>& arguments = {},
        const std::string& folder = {});

} // namespace process
