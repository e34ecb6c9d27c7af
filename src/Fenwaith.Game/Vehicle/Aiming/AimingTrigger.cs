namespace Fenwaith.Game;

/// <summary>
/// The ball around an enemy within which aim help takes the player's sight to be on him, and the way he drives. It is no collider:
/// shells, rockets and bots must not notice it.
/// </summary>
public sealed class AimingTrigger
{
    /// <summary>A change of his way is believed within some tenths of a second, as copies from afar move by jerks.</summary>
    private const float MotionPace = 6;
    private const float SecondsToForget = 0.8f;

    private readonly VehicleController _vehicle;
    private readonly AssistedAimingController _settings;
    private readonly float _reach, _least;
    private double _reachableUntil;
    private Vector3 _lastPlace, _motion;

    public AimingTrigger(VehicleController vehicle, AssistedAimingController settings)
    {
        var size = vehicle.Node.Find(vehicle.TankClashColliderName)?.Get<Collider>()?.Form.Size ?? Vector3.One;
        var shortest = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        var longest = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
        var tier = TankManager.Instance.ResolveTierById(vehicle.TankId);
        _vehicle = vehicle;
        _settings = settings;
        _reach = longest / 2 * settings.TierCoeficient(tier);
        _least = settings.MinAssistedScale(tier);
        Size = (size.X + size.Y + size.Z - shortest) / 2;
    }

    /// <summary>Metres, on average of his two longer sides.</summary>
    public float Size { get; }
    public Vector3 Middle => _vehicle.LockPosition;

    /// <summary>Metres. It grows with the distance, so that aiming far is not much harder than aiming near.</summary>
    /// <param name="viewRange">How far the player sees.</param>
    public float Radius(float distance, float viewRange) => _reach * Scale(distance, viewRange, _least);

    /// <summary>The same for what is drawn around him: in every tier it surrounds him with a little air.</summary>
    public float ColliderSize(float distance, float viewRange) => Size * Scale(distance, viewRange, least: 1);

    /// <summary>Whether the player's gun could hit him a moment ago. A tree that he passes doesn't count.</summary>
    public bool IsReachable => Clock.Now < _reachableUntil;

    public void SetReachable() => _reachableUntil = Clock.Now + SecondsToForget;

    /// <summary>km/h.</summary>
    public float Speed => _motion.Length() * 3.6f;

    /// <summary>Called in each frame in which the player may aim at him.</summary>
    /// <param name="isNew">The player has just come to him: nothing is known of his way yet.</param>
    public void Watch(bool isNew)
    {
        if (isNew) _motion = default;
        else if (Clock.Delta > 0)
        {
            var motion = (Middle - _lastPlace) / Clock.Delta;
            _motion = Vector3.Lerp(_motion, motion, MathUtils.ShareOfWay(MotionPace, Clock.Delta));
        }
        _lastPlace = Middle;
    }

    /// <summary>How far he drives in that time.</summary>
    public Vector3 WayWithin(float seconds) => _motion * seconds;

    private float Scale(float distance, float viewRange, float least) =>
        Math.Clamp(_settings.MaxScaleMultiply * distance / Math.Max(viewRange, 1), least, _settings.MaxScaleMultiply);
}
