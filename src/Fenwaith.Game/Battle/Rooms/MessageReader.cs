using System.Buffers.Binary;

namespace Fenwaith.Game;

/// <summary>Reads the fields of a <see cref="TankMessage"/>. Fields that are missing at the end of a short message are 0.</summary>
internal ref struct MessageReader(ReadOnlySpan<byte> bytes)
{
    private readonly ReadOnlySpan<byte> _bytes = bytes;
    private int _byteOffset;

    public readonly bool IsComplete => _byteOffset <= _bytes.Length;
    public ushort ReadUInt16() =>
        ReadBytes(sizeof(ushort)) is { Length: > 0 } data ? BinaryPrimitives.ReadUInt16LittleEndian(data) : (ushort)0;
    public float ReadNumber() => (short)ReadUInt16() / 100f;
    public Vector3 ReadVector() => new(ReadSingle(), ReadSingle(), ReadSingle());
    public Quaternion ReadRotation() => Rotations.FromAngles(new(ReadNumber(), ReadNumber(), ReadNumber()));

    private float ReadSingle() =>
        ReadBytes(sizeof(float)) is { Length: > 0 } data ? BinaryPrimitives.ReadSingleLittleEndian(data) : 0;

    /// <summary>Reads the next bytes. Returns an empty span if the message is too short.</summary>
    private ReadOnlySpan<byte> ReadBytes(int count)
    {
        _byteOffset += count;
        return IsComplete ? _bytes.Slice(_byteOffset - count, count) : [];
    }
}
