namespace Fenwaith.Game;

/// <summary>
/// Marks an enemy that the player's gun can reach. The target of aim assist, or the enemy that the player has locked, gets a ring that
/// closes around it. All other enemies get a smaller marker.
/// </summary>
public sealed partial class AssistedAimingStaticIndicator : Component
{
    private const float FadeSeconds = 0.2f, InitialScale = 1.35f, ScaleSpeed = 10;

    /// <summary>Size of a ring with a radius of one metre at a distance of one metre, in screen units.</summary>
    private const float UnitSize = 1000;

    /// <summary>Beyond this many metres, the ring doesn't get smaller.</summary>
    private const float MaxSizeDistance = 2000;

    /// <summary>
    /// For enemies within this many metres, the ring's size depends on their distance from the camera instead of the vehicle. This keeps
    /// the ring from becoming too large.
    /// </summary>
    private const float NearDistance = 30;

    /// <summary>Metres from the player's vehicle back to the camera.</summary>
    private const float CameraDistance = 10;

    /// <summary>The ring is invisible while its edge is less than this many screen units from the crosshair.</summary>
    private const float MinCrosshairDistance = 5;

    /// <summary>Number of screen units over which the ring fades in as its edge moves away from the crosshair.</summary>
    private const float FadeInDistance = 6;

    private GameManager? _battle;
    private GunSights? _gunSights;

    /// <summary>Whether enemies aren't marked in this battle, because it's for experienced players.</summary>
    private bool _isForVeterans;
    private VehicleController? _enemy;
    private Vector3 _enemyPosition;
    private float _ringSize, _opacity, _sniperScale = 1;
    private bool _shouldShow;

    /// <summary>The coloured parts of the ring. They grow and rotate with the node <see cref="Marker"/>.</summary>
    public required IReadOnlyList<Widget> ColoredParts { get; init; }
    public required Node Marker { get; init; }
    public required Fade Fade { get; init; }

    /// <summary>An image that is only visible while the player has locked aim assist on this enemy.</summary>
    public Widget? LockImage { get; init; }
    public Color DefaultColor { get; init; } = Color.White;
    public Color LockColor { get; init; } = new(1, 0, 0);

    /// <summary>Rotation of the ring in degrees per second.</summary>
    public float RotateSpeed { get; init; }

    /// <summary>Size in percent. The markers of other enemies are smaller than the ring.</summary>
    public float SizePercent { get; init; } = 100;

    /// <summary>Factor for the ring's size in the sniper view.</summary>
    public float SniperScale { get; init; } = 3;
    /// <summary>Opacity of the ring in the sniper view. It's fainter there, because the enemy fills most of the view.</summary>
    public float SniperOpacity { get; init; } = 0.7f;

    /// <summary>Id of the player whose vehicle is marked, or was the last to be marked. 0 if no vehicle has been marked yet.</summary>
    public int PlayerId => _enemy?.PlayerId ?? 0;

    private bool IsSniperView => _battle is { View.IsSniperActive: true };

    public override void OnCreated()
    {
        _isForVeterans = GameNetwork.IsVeteranRoom();
        Marker.IsOn = false;
    }

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        _gunSights = GameGuiManager.Instance?.GunSights;
    }

    /// <summary>Shows the ring around an enemy. Must be called in every frame in which it should be visible.</summary>
    /// <param name="radius">Radius in metres. A ring with a radius of 10 is 100 screen units wide at a distance of 100 metres.</param>
    /// <param name="isLocked">Whether the player has locked the ring on this enemy.</param>
    public void Show(VehicleController enemy, float radius, float distance, bool isLocked = false)
    {
        if (enemy != _enemy) _opacity = 0;
        _enemy = enemy;
        if (distance < NearDistance) distance = (distance + CameraDistance) * NearDistance / (NearDistance + CameraDistance);
        _enemyPosition = enemy.LockPosition;
        _ringSize = radius * UnitSize / Math.Min(distance, MaxSizeDistance);
        _shouldShow = !_isForVeterans;
        foreach (var part in ColoredParts) part.Color = isLocked ? LockColor : DefaultColor;
        LockImage?.Color = isLocked ? LockColor : Color.Clear;
    }

    /// <summary>Whether any part of the ring is still visible.</summary>
    public bool IsVisible() => _shouldShow || _opacity > 0;

    /// <summary>Hides the ring immediately. Otherwise it fades out once <see cref="Show"/> is no longer called.</summary>
    public void HideAtOnce()
    {
        _shouldShow = false;
        _opacity = 0;
        Marker.IsOn = false;
    }

    /// <summary>Updates the ring after the camera has moved.</summary>
    public override void OnLateFrame()
    {
        if (!IsVisible() || Scenes.MainCamera is not { } camera) return;
        _opacity = Math.Clamp(_opacity + (_shouldShow ? 1 : -1) * Clock.Delta / FadeSeconds, 0, 1);
        _shouldShow = false;
        var diameter = GetDiameter();
        Place(camera.ToScreen(_enemyPosition), diameter);
        Fade.Opacity = _opacity * (IsSniperView ? SniperOpacity : 1) * GetCrosshairOpacity(diameter / 2);
    }

    private float GetDiameter()
    {
        var scale = IsSniperView ? SniperScale : 1;
        _sniperScale = Smoothing.Lerp(_sniperScale, scale, Smoothing.GetFactor(ScaleSpeed, Clock.Delta));
        return _ringSize * _sniperScale * SizePercent / 100;
    }

    private void Place(Vector3 screenPosition, float diameter)
    {
        Marker.IsOn = _opacity > 0 && screenPosition.Z > 0;
        Marker.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y), 0);
        Marker.Area.Size = new(MathF.Round(diameter * float.Lerp(InitialScale, 1, _opacity)));
        Marker.LocalAngles += new Vector3(0, 0, RotateSpeed * Clock.Delta);
    }

    /// <summary>Returns the opacity that keeps the ring from hiding what the player aims at.</summary>
    private float GetCrosshairOpacity(float radius)
    {
        if (_gunSights is not { } gunSights) return 1;
        var crosshair = gunSights.AimPosition with { Z = 0 };
        var distance = MathF.Abs(Vector3.Distance(Marker.Position, crosshair) - radius);
        return Math.Clamp((distance - MinCrosshairDistance) / FadeInDistance, 0, 1);
    }
}
