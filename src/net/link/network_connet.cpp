/*
 * Resolves and connects on a separate thread and leaves the outcome in a Job that the thread and
 * the NetworkConnet own together, so either may end first. TakeSocket may be called only once
 * IsDone is true.
 */
#include "net/link/network_connet.h"

#include <asio/connect.hpp>

#include "net/link/link_socket.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

NetworkConnet::NetworkConnet(const std::string& ip, int port) : m_job(std::make_shared<Job>()) {
    m_job->host = ip;
    m_job->port = std::to_string(port);
    std::thread attempt([job = m_job] { Connect(*job); });
    Time::IsManual() ? attempt.join() : attempt.detach();  // on a test's clock, work takes no time
}

void NetworkConnet::Connect(Job& job) {
    auto link = std::make_unique<LinkSocket>();
    std::error_code error;
    auto endpoints = asio::ip::tcp::resolver(link->context).resolve(job.host, job.port, error);
    if (!error) asio::connect(link->socket, endpoints, error);
    if (error)
        job.failure = error.message();
    else
        job.socket = std::move(link);
    // Set last: the atomic store makes socket and failure visible to the thread that sees it.
    job.isDone = true;
}

std::unique_ptr<LinkSocket> NetworkConnet::TakeSocket() {
    if (!m_job->socket) Log::Info("No connection to {}:{}: {}", m_job->host, m_job->port, m_job->failure);
    return std::move(m_job->socket);
}
