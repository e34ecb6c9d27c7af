using System.Buffers.Binary;

namespace Fenwaith.Game;

/// <summary>
/// The position and controls of a vehicle, which its owner sends to the other clients five times a second. Unchanged fields are left out,
/// so a message takes 26 to 42 bytes. Angles and inputs are sent with two decimals.
/// </summary>
public sealed class TankMessage
{
    public const int MaxMessageBytes = 42;

    // Flags for the fields that a message contains. They aren't in the order in which the fields are written.
    private const int OptionalRightTrackRpm = 0x0001;
    private const int OptionalLeftTrackRpm = 0x0002;
    private const int OptionalPosition = 0x0004;
    private const int OptionalRotation = 0x0008;
    private const int OptionalIsDestroyed = 0x0010;
    private const int OptionalCurrentSpeed = 0x0080;
    private const int OptionalAccelG = 0x0100;
    private const int OptionalSteerG = 0x0200;
    private const int OptionalGunLocalRotation = 0x0400;
    private const int OptionalTurretLocalRotation = 0x0800;

    /// <summary>
    /// Fields that every message contains, even if their values haven't changed. The speed is one of them, because remote vehicles are
    /// extrapolated from it, and the message with its last change may have been lost.
    /// </summary>
    private const int AlwaysSentFieldsMask =
        OptionalRightTrackRpm | OptionalLeftTrackRpm | OptionalPosition | OptionalRotation | OptionalCurrentSpeed;
    private const int AllFieldsMask =
        AlwaysSentFieldsMask | OptionalAccelG | OptionalSteerG | OptionalGunLocalRotation | OptionalTurretLocalRotation;

    private int _presentFields;

    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public Quaternion TurretLocalRotation { get; set; } = Quaternion.Identity;
    public Quaternion GunLocalRotation { get; set; } = Quaternion.Identity;
    public float AccelG { get; set; }
    public float SteerG { get; set; }

    /// <summary>Square of the speed, in (km/h)².</summary>
    public float CurrentSpeedSquare { get; set; }

    /// <summary>
    /// Speeds of the tracks in revolutions per minute. Robots send other values in these two fields: see <see cref="DriveAnimation"/>.
    /// </summary>
    public float RightTrackRpm { get; set; }
    public float LeftTrackRpm { get; set; }

    /// <summary>
    /// Whether the vehicle is destroyed. For information only: other clients are notified of the destruction by a remote call or by the
    /// room.
    /// </summary>
    public bool IsDestroyed { get; set; }

    // Whether the received message contained each of the fields
    public bool IsPosition => Has(OptionalPosition);
    public bool IsRotation => Has(OptionalRotation);
    public bool IsTurretLocalRotation => Has(OptionalTurretLocalRotation);
    public bool IsGunLocalRotation => Has(OptionalGunLocalRotation);
    public bool IsAccelG => Has(OptionalAccelG);
    public bool IsSteerG => Has(OptionalSteerG);
    public bool IsCurrentSpeedSquare => Has(OptionalCurrentSpeed);
    public bool IsRightTrackRpm => Has(OptionalRightTrackRpm);
    public bool IsLeftTrackRpm => Has(OptionalLeftTrackRpm);

    /// <param name="lastMsg">The previous message. Fields that haven't changed since then are left out.</param>
    /// <param name="includesAllFields">Whether to send every field, for clients that missed the last change.</param>
    /// <returns>The part of the buffer that was written.</returns>
    public ReadOnlySpan<byte> Serialize(TankMessage lastMsg, Span<byte> bytes, bool includesAllFields = false)
    {
        var fieldMask = (includesAllFields ? AllFieldsMask : OptionalValues(lastMsg)) | (IsDestroyed ? OptionalIsDestroyed : 0);
        var writer = new MessageWriter(bytes);
        writer.WriteUInt16((ushort)fieldMask);
        writer.WriteVector(Position);
        writer.WriteRotation(Rotation);
        if ((fieldMask & OptionalTurretLocalRotation) != 0) writer.WriteRotation(TurretLocalRotation);
        if ((fieldMask & OptionalGunLocalRotation) != 0) writer.WriteRotation(GunLocalRotation);
        if ((fieldMask & OptionalAccelG) != 0) writer.WriteNumber(AccelG);
        if ((fieldMask & OptionalSteerG) != 0) writer.WriteNumber(SteerG);
        writer.WriteUInt16((ushort)Math.Clamp(CurrentSpeedSquare, 0, ushort.MaxValue));
        writer.WriteNumber(RightTrackRpm);
        writer.WriteNumber(LeftTrackRpm);
        return bytes[..writer.Length];
    }

    /// <returns>False if the message is truncated or its position isn't a number. The caller must ignore such a message.</returns>
    public bool Deserialize(ReadOnlySpan<byte> data)
    {
        var reader = new MessageReader(data);
        _presentFields = reader.ReadUInt16();
        IsDestroyed = Has(OptionalIsDestroyed);
        if (IsPosition) Position = reader.ReadVector();
        if (IsRotation) Rotation = reader.ReadRotation();
        if (IsTurretLocalRotation) TurretLocalRotation = reader.ReadRotation();
        if (IsGunLocalRotation) GunLocalRotation = reader.ReadRotation();
        if (IsAccelG) AccelG = reader.ReadNumber();
        if (IsSteerG) SteerG = reader.ReadNumber();
        if (IsCurrentSpeedSquare) CurrentSpeedSquare = reader.ReadUInt16();
        if (IsRightTrackRpm) RightTrackRpm = reader.ReadNumber();
        if (IsLeftTrackRpm) LeftTrackRpm = reader.ReadNumber();
        return reader.IsComplete && float.IsFinite(Position.LengthSquared());
    }

    private int OptionalValues(TankMessage lastMsg)
    {
        var fieldMask = AlwaysSentFieldsMask;
        if (AccelG != lastMsg.AccelG) fieldMask |= OptionalAccelG;
        if (SteerG != lastMsg.SteerG) fieldMask |= OptionalSteerG;
        if (!Rotations.AreAlmostEqual(GunLocalRotation, lastMsg.GunLocalRotation)) fieldMask |= OptionalGunLocalRotation;
        if (!Rotations.AreAlmostEqual(TurretLocalRotation, lastMsg.TurretLocalRotation)) fieldMask |= OptionalTurretLocalRotation;
        return fieldMask;
    }

    private bool Has(int fieldMask) => (_presentFields & fieldMask) != 0;

    private ref struct MessageWriter(Span<byte> bytes)
    {
        private readonly Span<byte> _bytes = bytes;

        public int Length { get; private set; }

        public void WriteUInt16(ushort value)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(_bytes[Length..], value);
            Length += sizeof(ushort);
        }

        public void WriteNumber(float value) => WriteUInt16((ushort)(short)Math.Clamp(value * 100, short.MinValue, short.MaxValue));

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

    private ref struct MessageReader(ReadOnlySpan<byte> bytes)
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
}
