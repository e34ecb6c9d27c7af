namespace Fenwaith.Game;

/// <summary>
/// The position and controls of a vehicle, which its owner sends to the other clients five times a second. Unchanged fields are left out,
/// so a message takes 26 to 42 bytes. Angles and inputs are sent with two decimals.
/// </summary>
public sealed partial class TankMessage
{
    public const int MaxMessageBytes = 42;
    private Fields _receivedFields;

    /// <summary>The fields that a message contains, with the same numbers in all versions. They are written in another order.</summary>
    [Flags]
    private enum Fields : ushort
    {
        RightTrackRpm = 0x0001,
        LeftTrackRpm = 0x0002,
        Position = 0x0004,
        Rotation = 0x0008,
        IsDestroyed = 0x0010,
        Speed = 0x0080,
        Throttle = 0x0100,
        Steering = 0x0200,
        GunRotation = 0x0400,
        TurretRotation = 0x0800,

        /// <summary>
        /// Fields that every message contains, even if their values haven't changed. The speed is one of them, because remote vehicles are
        /// extrapolated from it, and the message with its last change may have been lost.
        /// </summary>
        AlwaysSent = RightTrackRpm | LeftTrackRpm | Position | Rotation | Speed,
        All = AlwaysSent | Throttle | Steering | GunRotation | TurretRotation,
    }

    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public Quaternion TurretLocalRotation { get; set; } = Quaternion.Identity;
    public Quaternion GunLocalRotation { get; set; } = Quaternion.Identity;

    public float Throttle { get; set; }

    /// <summary>The driver's steering. Positive is to the right.</summary>
    public float Steering { get; set; }

    /// <summary>Square of the speed, in (km/h)².</summary>
    public float SquaredSpeed { get; set; }

    /// <summary>Speeds of the tracks in revolutions per minute. Robots send other values: see <see cref="DriveAnimation"/>.</summary>
    public float RightTrackRpm { get; set; }
    public float LeftTrackRpm { get; set; }

    /// <summary>For information only: a remote call or the room notifies other clients that the vehicle is destroyed.</summary>
    public bool IsDestroyed { get; set; }

    /// <param name="previous">The previous message. Fields that haven't changed since then are left out.</param>
    /// <param name="includesAllFields">Whether to send every field, for clients that missed the last change.</param>
    public ReadOnlySpan<byte> Serialize(TankMessage previous, Span<byte> bytes, bool includesAllFields = false)
    {
        var fields = includesAllFields ? Fields.All : FindChangedFields(previous);
        if (IsDestroyed) fields |= Fields.IsDestroyed;
        var writer = new MessageWriter(bytes);
        writer.WriteUInt16((ushort)fields);
        // Fields without a condition are always sent.
        writer.WriteVector(Position);
        writer.WriteRotation(Rotation);
        if (Contains(fields, Fields.TurretRotation)) writer.WriteRotation(TurretLocalRotation);
        if (Contains(fields, Fields.GunRotation)) writer.WriteRotation(GunLocalRotation);
        if (Contains(fields, Fields.Throttle)) writer.WriteNumber(Throttle);
        if (Contains(fields, Fields.Steering)) writer.WriteNumber(Steering);
        writer.WriteUInt16((ushort)Math.Clamp(SquaredSpeed, 0, ushort.MaxValue));
        writer.WriteNumber(RightTrackRpm);
        writer.WriteNumber(LeftTrackRpm);
        return bytes[..writer.Length];
    }

    /// <summary>Reads the fields of a message, in the order in which they were written. The others keep their values.</summary>
    /// <returns>False if the message is truncated or its position isn't a number. The caller must ignore such a message.</returns>
    public bool Deserialize(ReadOnlySpan<byte> data)
    {
        var reader = new MessageReader(data);
        _receivedFields = (Fields)reader.ReadUInt16();
        IsDestroyed = Has(Fields.IsDestroyed);
        if (Has(Fields.Position)) Position = reader.ReadVector();
        if (Has(Fields.Rotation)) Rotation = reader.ReadRotation();
        if (Has(Fields.TurretRotation)) TurretLocalRotation = reader.ReadRotation();
        if (Has(Fields.GunRotation)) GunLocalRotation = reader.ReadRotation();
        if (Has(Fields.Throttle)) Throttle = reader.ReadNumber();
        if (Has(Fields.Steering)) Steering = reader.ReadNumber();
        if (Has(Fields.Speed)) SquaredSpeed = reader.ReadUInt16();
        if (Has(Fields.RightTrackRpm)) RightTrackRpm = reader.ReadNumber();
        if (Has(Fields.LeftTrackRpm)) LeftTrackRpm = reader.ReadNumber();
        return reader.IsComplete && float.IsFinite(Position.LengthSquared());
    }

    private Fields FindChangedFields(TankMessage previous)
    {
        var fields = Fields.AlwaysSent;
        if (Throttle != previous.Throttle) fields |= Fields.Throttle;
        if (Steering != previous.Steering) fields |= Fields.Steering;
        if (!Rotations.AreAlmostEqual(GunLocalRotation, previous.GunLocalRotation)) fields |= Fields.GunRotation;
        if (!Rotations.AreAlmostEqual(TurretLocalRotation, previous.TurretLocalRotation))
            fields |= Fields.TurretRotation;
        return fields;
    }

    private bool Has(Fields field) => Contains(_receivedFields, field);

    /// <summary>Does the same as <see cref="Enum.HasFlag"/>, which creates garbage until the runtime has optimized its caller.</summary>
    private static bool Contains(Fields fields, Fields field) => (fields & field) != 0;
}
