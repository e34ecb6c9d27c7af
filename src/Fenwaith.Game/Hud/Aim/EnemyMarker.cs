namespace Fenwaith.Game;

/// <summary>A ring around the target of aim assist, or brackets around another enemy that the gun can reach.</summary>
public class EnemyMarker : Component
{
    public const float SniperScale = 3; // the sniper view enlarges the enemy
    public const float SniperOpacity = 0.7f; // fainter than normal, because the enemy fills most of the sniper view

    private const float ViewChangeSpeed = 10;
    private const float InitialScale = 1.35f; // the marker is this many times larger at the moment when it appears

    private readonly MarkerFade _visibility = new();
    private GunSights? _gunSights;
    private bool _areEnemiesMarked; // false in battles of experienced players
    private VehicleController? _enemy;
    private Vector3 _enemyPosition;
    private float _enemySize; // size of the marked area around the enemy in the normal view, in pixels
    private float _viewScale = 1; // approaches SniperScale in the sniper view

    /// <summary>The parts of the marker whose colour shows whether it's locked.</summary>
    public required IReadOnlyList<Widget> ColoredParts { get; init; }

    /// <summary>The node with all parts of the marker, which moves, grows and rotates.</summary>
    public required Node Marker { get; init; }

    /// <summary>Changes the opacity of all parts of the marker.</summary>
    public required Fade Fade { get; init; }

    /// <summary>An image that is only visible while the player has locked aim assist on this enemy.</summary>
    public Widget? LockImage { get; init; }
    public Color DefaultColor { get; init; } = Color.White;
    public Color LockColor { get; init; } = new(1, 0, 0);

    /// <summary>Rotation of the marker in degrees per second.</summary>
    public float RotateSpeed { get; init; }

    /// <summary>Size of this kind of marker, in percent of the marked area.</summary>
    public float SizePercent { get; init; } = 100;

    /// <summary>Id of the player whose vehicle was marked last. 0 if there hasn't been any.</summary>
    public int PlayerId => _enemy?.PlayerId ?? 0;
    public bool IsVisible => _visibility.IsVisible;

    private bool IsSniperView => _gunSights is { IsSniperView: true };

    public override void OnCreated()
    {
        _areEnemiesMarked = !GameNetwork.IsVeteranRoom();
        Marker.IsOn = false;
    }

    public override void OnStarted() => _gunSights = GameGuiManager.Instance?.GunSights;

    /// <summary>Must be called in each frame in which the marker should be visible.</summary>
    /// <param name="radius">Radius of the marked area around the enemy, in metres.</param>
    /// <param name="distance">Distance between the enemy and the player's vehicle, in metres.</param>
    public void Show(VehicleController enemy, float radius, float distance, bool isLocked = false)
    {
        if (enemy != _enemy) _visibility.Restart();
        _enemy = enemy;
        _enemyPosition = enemy.LockPosition;
        _enemySize = EnemyMarkerView.GetSize(radius, distance);
        if (_areEnemiesMarked) _visibility.Request();
        foreach (var part in ColoredParts) part.Color = isLocked ? LockColor : DefaultColor;
        LockImage?.Color = isLocked ? LockColor : Color.Clear;
    }

    /// <summary>Hides the marker immediately, instead of letting it fade out.</summary>
    public void HideAtOnce()
    {
        _visibility.HideAtOnce();
        Marker.IsOn = false;
    }

    public override void OnLateFrame()
    {
        if (!IsVisible || Scenes.MainCamera is not { } camera) return;
        _visibility.Update(Clock.Delta);
        var viewChange = Smoothing.GetFactor(ViewChangeSpeed, Clock.Delta);
        _viewScale = Smoothing.Lerp(_viewScale, IsSniperView ? SniperScale : 1, viewChange);
        var size = _enemySize * _viewScale * SizePercent / 100;
        Place(camera.ToScreen(_enemyPosition), size);
        Fade.Opacity = _visibility.Opacity * (IsSniperView ? SniperOpacity : 1) * GetCrosshairOpacity(size);
    }

    private void Place(Vector3 screenPosition, float size)
    {
        Marker.IsOn = _visibility.Opacity > 0 && screenPosition.Z > 0;
        Marker.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y), 0);
        Marker.Area.Size = new(MathF.Round(size * float.Lerp(InitialScale, 1, _visibility.Opacity)));
        Marker.LocalAngles += new Vector3(0, 0, RotateSpeed * Clock.Delta);
    }

    private float GetCrosshairOpacity(float size)
    {
        if (_gunSights is not { } gunSights) return 1;
        var crosshairDistance = Vector3.Distance(Marker.Position, gunSights.AimPixel with { Z = 0 });
        return EnemyMarkerView.GetOpacity(crosshairDistance, radius: size / 2);
    }
}
