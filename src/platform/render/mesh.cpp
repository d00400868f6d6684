/*
 * Keeps triangles in two graphics buffers and draws them through a vertex array that remembers how
 * they are read. The constructor records the layout once, the setters fill the buffers, and
 * drawing then only needs the vertex array bound.
 */
#include "platform/render/mesh.h"

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"

Mesh::Mesh(std::span<const VertexField> fields, int vertexSize)
    : m_array(GlObject::Kind::VertexArray),
      m_vertices(GlObject::Kind::Buffer),
      m_indices(GlObject::Kind::Buffer),
      m_vertexSize(vertexSize) {
    Gl::g_state.BindVertexArray(m_array.Id());
    glBindBuffer(GL_ARRAY_BUFFER, m_vertices.Id());
    // This binding is stored in the vertex array, so the array has to be bound before it.
    // SetIndices and Draw rely on that and never bind the index buffer themselves.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices.Id());
    for (const VertexField& field : fields) {
        auto offset = reinterpret_cast<const void*>(uintptr_t(field.offset));
        glEnableVertexAttribArray(GLuint(field.part));
        switch (field.type) {
            case VertexField::Type::Float:
                glVertexAttribPointer(GLuint(field.part), field.count, GL_FLOAT, GL_FALSE, vertexSize, offset);
                break;
            case VertexField::Type::Fraction8:
                glVertexAttribPointer(GLuint(field.part), field.count, GL_UNSIGNED_BYTE, GL_TRUE, vertexSize, offset);
                break;
            case VertexField::Type::Integer8:
                glVertexAttribIPointer(GLuint(field.part), field.count, GL_UNSIGNED_BYTE, vertexSize, offset);
                break;
            case VertexField::Type::Integer16:
                glVertexAttribIPointer(GLuint(field.part), field.count, GL_UNSIGNED_SHORT, vertexSize, offset);
                break;
        }
    }
}

void Mesh::SetVertices(const void* vertices, size_t count, bool isChangedOften) {
    glBindBuffer(GL_ARRAY_BUFFER, m_vertices.Id());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * m_vertexSize), vertices,
                 isChangedOften ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void Mesh::SetIndices(std::span<const uint32_t> indices) {
    m_indexCount = indices.size();
    // One index of 65535 or more makes the whole list four bytes wide; 65534 still fits the short
    // form.
    m_isShort = std::ranges::all_of(indices, [](uint32_t index) { return index < 0xFFFF; });
    // Without this the upload would land in the index buffer of whichever mesh was bound last.
    Gl::g_state.BindVertexArray(m_array.Id());
    if (m_isShort) {
        std::vector<uint16_t> narrow(indices.begin(), indices.end());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(narrow.size() * 2), narrow.data(), GL_STATIC_DRAW);
    } else {
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STATIC_DRAW);
    }
}

void Mesh::Draw(size_t firstIndex, size_t count) const {
    Gl::g_state.BindVertexArray(m_array.Id());
    // The offset counts bytes: starting at index 6 means 12 with short indices and 24 with wide
    // ones.
    glDrawElements(GL_TRIANGLES, GLsizei(count), m_isShort ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * (m_isShort ? 2 : 4)));
}
