#pragma once
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

// A connected socket with its own context, so that it can pass from the thread that connected it to the link.
struct LinkSocket {
    asio::io_context context;
    asio::ip::tcp::socket socket{context};
};
