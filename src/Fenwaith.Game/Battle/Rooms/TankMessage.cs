namespace Fenwaith.Game;

/// <summary>
/// The position and controls of a vehicle, which its owner sends to the other clients five times a second. Unchanged fields are left out,
/// so a message takes 26 to 42 bytes. Angles and inputs are sent with two decimals.
/// </summary>
public sealed class TankMessage
{
    public const int MaxMessageBytes = 42;

    private Fields _presentFields;

    /// <summary>The fields that a message contains. They aren't in the order in which the fields are written.</summary>
    [Flags]
    private enum Fields : ushort
    {
        OptionalRightTrackRpm = 0x0001,
        OptionalLeftTrackRpm = 0x0002,
        OptionalPosition = 0x0004,
        OptionalRotation = 0x0008,
        OptionalIsDestroyed = 0x0010,
        OptionalCurrentSpeed = 0x0080,
        OptionalAccelG = 0x0100,
        OptionalSteerG = 0x0200,
        OptionalGunLocalRotation = 0x0400,
        OptionalTurretLocalRotation = 0x0800,

        /// <summary>
        /// Fields that every message contains, even if their values haven't changed. The speed is one of them, because remote vehicles are
        /// extrapolated from it, and the message with its last change may have been lost.
        /// </summary>
        AlwaysSent = OptionalRightTrackRpm | OptionalLeftTrackRpm | OptionalPosition | OptionalRotation | OptionalCurrentSpeed,
        All = AlwaysSent | OptionalAccelG | OptionalSteerG | OptionalGunLocalRotation | OptionalTurretLocalRotation,
    }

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
    public bool IsPosition => Has(Fields.OptionalPosition);
    public bool IsRotation => Has(Fields.OptionalRotation);
    public bool IsTurretLocalRotation => Has(Fields.OptionalTurretLocalRotation);
    public bool IsGunLocalRotation => Has(Fields.OptionalGunLocalRotation);
    public bool IsAccelG => Has(Fields.OptionalAccelG);
    public bool IsSteerG => Has(Fields.OptionalSteerG);
    public bool IsCurrentSpeedSquare => Has(Fields.OptionalCurrentSpeed);
    public bool IsRightTrackRpm => Has(Fields.OptionalRightTrackRpm);
    public bool IsLeftTrackRpm => Has(Fields.OptionalLeftTrackRpm);

    /// <param name="lastMsg">The previous message. Fields that haven't changed since then are left out.</param>
    /// <param name="includesAllFields">Whether to send every field, for clients that missed the last change.</param>
    /// <returns>The part of the buffer that was written.</returns>
    public ReadOnlySpan<byte> Serialize(TankMessage lastMsg, Span<byte> bytes, bool includesAllFields = false)
    {
        var fields = includesAllFields ? Fields.All : OptionalValues(lastMsg);
        if (IsDestroyed) fields |= Fields.OptionalIsDestroyed;
        var writer = new MessageWriter(bytes);
        writer.WriteUInt16((ushort)fields);
        writer.WriteVector(Position);
        writer.WriteRotation(Rotation);
        if (fields.HasFlag(Fields.OptionalTurretLocalRotation)) writer.WriteRotation(TurretLocalRotation);
        if (fields.HasFlag(Fields.OptionalGunLocalRotation)) writer.WriteRotation(GunLocalRotation);
        if (fields.HasFlag(Fields.OptionalAccelG)) writer.WriteNumber(AccelG);
        if (fields.HasFlag(Fields.OptionalSteerG)) writer.WriteNumber(SteerG);
        writer.WriteUInt16((ushort)Math.Clamp(CurrentSpeedSquare, 0, ushort.MaxValue));
        writer.WriteNumber(RightTrackRpm);
        writer.WriteNumber(LeftTrackRpm);
        return bytes[..writer.Length];
    }

    /// <returns>False if the message is truncated or its position isn't a number. The caller must ignore such a message.</returns>
    public bool Deserialize(ReadOnlySpan<byte> data)
    {
        var reader = new MessageReader(data);
        _presentFields = (Fields)reader.ReadUInt16();
        IsDestroyed = Has(Fields.OptionalIsDestroyed);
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

    private Fields OptionalValues(TankMessage lastMsg)
    {
        var fields = Fields.AlwaysSent;
        if (AccelG != lastMsg.AccelG) fields |= Fields.OptionalAccelG;
        if (SteerG != lastMsg.SteerG) fields |= Fields.OptionalSteerG;
        if (!Rotations.AreAlmostEqual(GunLocalRotation, lastMsg.GunLocalRotation)) fields |= Fields.OptionalGunLocalRotation;
        if (!Rotations.AreAlmostEqual(TurretLocalRotation, lastMsg.TurretLocalRotation)) fields |= Fields.OptionalTurretLocalRotation;
        return fields;
    }

    private bool Has(Fields field) => _presentFields.HasFlag(field);
}
