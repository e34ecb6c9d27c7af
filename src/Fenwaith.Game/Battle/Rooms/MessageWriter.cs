using System.Buffers.Binary;

namespace Fenwaith.Game;

/// <summary>Writes the fields of a <see cref="TankMessage"/>. Numbers and angles keep two decimals.</summary>
internal ref struct MessageWriter(Span<byte> bytes)
{
    private readonly Span<byte> _bytes = bytes;

    public int Length { get; private set; }

    public void WriteUInt16(ushort value)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(_bytes[Length..], value);
        Length += sizeof(ushort);
    }

    /// <summary>Writes a number between -327.68 and 327.67. Others are limited to that.</summary>
    public void WriteNumber(float value) =>
        WriteUInt16((ushort)(short)Math.Clamp(value * 100, short.MinValue, short.MaxValue));

    public void WriteRotation(Quaternion rotation)
    {
        var angles = Rotations.ToAngles(rotation);
        WriteNumber(Angles.ToSigned(angles.X));
        WriteNumber(Angles.ToSigned(angles.Y));
        WriteNumber(Angles.ToSigned(angles.Z));
    }

    public void WriteVector(Vector3 value)
    {
        for (var i = 0; i < 3; i++)
        {
            BinaryPrimitives.WriteSingleLittleEndian(_bytes[Length..], value[i]);
            Length += sizeof(float);
        }
    }
}

/// <summary>Reads the fields of a <see cref="TankMessage"/>. Fields missing at the end are 0.</summary>
internal ref struct MessageReader(ReadOnlySpan<byte> bytes)
{
    private WireReader _reader = new(bytes);

    public readonly bool IsComplete => !_reader.HasFailed;
    public int ReadUInt16() => _reader.ReadUInt16();
    public float ReadNumber() => (short)ReadUInt16() / 100f;
    public Vector3 ReadVector() => _reader.ReadVector();
    public Quaternion ReadRotation() => Rotations.FromAngles(new(ReadNumber(), ReadNumber(), ReadNumber()));
}
