namespace Fenwaith.Game;

/// <summary>Writes the regular updates by which other clients follow a vehicle that this client drives.</summary>
internal sealed class VehicleStateSender(VehicleController vehicle, TrackController tracks, RemoteVehicleMotion motion)
{
    /// <summary>One in this many messages contains all fields, in case the message with the last change was lost.</summary>
    private const int FullMessageInterval = 10;

    private readonly byte[] _buffer = new byte[TankMessage.MaxMessageBytes];
    private TankMessage _nextMessage = new(), _lastMessage = new();
    private int _sentMessageCount;

    public ReadOnlySpan<byte> Write()
    {
        var node = vehicle.Node;
        if (vehicle.Wreck.IsAtRest || node.Position == default) return default;
        motion.RecordLocalMotion(node.Position, node.Rotation);
        var message = _nextMessage;
        message.Position = node.Position;
        message.Rotation = node.Rotation;
        message.TurretLocalRotation = vehicle.Joints.TurretRotation;
        message.GunLocalRotation = vehicle.Joints.GunRotation;
        (message.Throttle, message.Steering) = tracks.Input;
        message.SquaredSpeed = vehicle.CurrentSpeedSquare;
        message.IsDestroyed = vehicle.IsDestroyed;
        (message.LeftTrackRpm, message.RightTrackRpm) = tracks.Animation;
        var includesAllFields = _sentMessageCount % FullMessageInterval == 0;
        _sentMessageCount++;
        var bytes = message.Serialize(_lastMessage, _buffer, includesAllFields);
        // Two messages take turns, so that no update creates a new one.
        (_lastMessage, _nextMessage) = (message, _lastMessage);
        return bytes;
    }
}
