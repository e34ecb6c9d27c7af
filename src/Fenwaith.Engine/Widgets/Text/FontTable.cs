using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>A table in a TrueType font. Its fields are read by their offset in bytes, and numbers are big-endian.</summary>
internal readonly record struct FontTable(byte[] File, int Start)
{
    public int ReadUInt16(int offset) => BinaryPrimitives.ReadUInt16BigEndian(File.AsSpan(Start + offset));
    public int ReadInt16(int offset) => BinaryPrimitives.ReadInt16BigEndian(File.AsSpan(Start + offset));
    public int ReadInt32(int offset) => BinaryPrimitives.ReadInt32BigEndian(File.AsSpan(Start + offset));

    /// <summary>The first field of many tables: which of several formats they have.</summary>
    public int Format => ReadUInt16(0);

    public string ReadTag(int offset) => Encoding.ASCII.GetString(File, Start + offset, 4);

    /// <summary>Returns the table to which a 16-bit field points. It contains the distance from this table.</summary>
    public FontTable Follow(int offset) => Skip(ReadUInt16(offset));

    /// <summary>Returns the table to which a 32-bit field points.</summary>
    public FontTable FollowFar(int offset) => Skip(ReadInt32(offset));
    public FontTable Skip(int byteCount) => this with { Start = Start + byteCount };
}
