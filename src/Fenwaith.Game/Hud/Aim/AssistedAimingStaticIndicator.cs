namespace Fenwaith.Game;

/// <summary>
/// Surrounds an enemy whom the player's gun can reach: the ring closes in on the one whom aim help has or the player has locked, a mark
/// stands around each of the others.
/// </summary>
public sealed class AssistedAimingStaticIndicator : Component
{
    private const float SIZE_COEF = 1000, FarthestForSize = 2000, FadesInSeconds = 0.2f, ClosesInFrom = 1.35f, ZoomPace = 10;

    /// <summary>
    /// Metres. Up to here it counts that the eye is behind the own vehicle, so that the sign stands around the enemy
    /// and not on him.
    /// </summary>
    private const float Near = 30, EyeBehind = 10;

    /// <summary>Units around the middle of the sight that its line leaves free, and over which it fades.</summary>
    private const float FreeMiddle = 5, FadesOver = 6;

    private VehicleController? _enemy;
    private Vector3 _middle;
    private float _side, _seen, _zoom = 1;
    private bool _isWanted;

    /// <summary>The coloured parts; they fill the node that grows and turns.</summary>
    public required IReadOnlyList<Widget> gunsight { get; init; }
    public required Node Turning { get; init; }
    public required Fade Fade { get; init; }

    /// <summary>Shown while the player has locked it.</summary>
    public Widget? Lock { get; init; }
    public Color DefaultColor { get; init; } = Color.White;
    public Color LockColor { get; init; } = new(1, 0, 0);

    /// <summary>Degrees a second.</summary>
    public float RotateSpeed { get; init; }

    /// <summary>A mark is smaller than the ring.</summary>
    public float PercentualSize { get; init; } = 100;

    /// <summary>The scope shows all larger, and little beside the enemy, so it is fainter there.</summary>
    public float InSniperModeMultiplier { get; init; } = 3;
    public float AlphaInSniperMode { get; init; } = 0.7f;

    /// <summary>The player number of the enemy whom it surrounds, or did last; 0 before.</summary>
    public int EnemyID => _enemy?.PlayerId ?? 0;

    private static bool IsSniper => GameManager.Instance is { IsActiveSniper: true };

    public override void Created() => Turning.IsOn = false;

    /// <summary>Called in each frame in which it shall be seen.</summary>
    /// <param name="radius">Metres: 10 of them are 100 units wide at 100 m.</param>
    /// <param name="isLocked">The player has locked him.</param>
    public void Activate(VehicleController enemy, float radius, float distance, bool isLocked = false)
    {
        if (enemy != _enemy) _seen = 0;
        _enemy = enemy;
        if (distance < Near) distance = (distance + EyeBehind) * Near / (Near + EyeBehind);
        _middle = enemy.LockPosition;
        _side = radius * SIZE_COEF / Math.Min(distance, FarthestForSize);
        _isWanted = !GameNetwork.IsVeteranRoom();
        foreach (var part in gunsight) part.Color = isLocked ? LockColor : DefaultColor;
        Lock?.Color = isLocked ? LockColor : Color.Clear;
    }

    /// <summary>Whether anything of it is still seen.</summary>
    public bool Activated() => _isWanted || _seen > 0;

    /// <summary>At once; without this it fades when nobody wants it any more.</summary>
    public void Deactivate()
    {
        _isWanted = false;
        _seen = 0;
        Turning.IsOn = false;
    }

    /// <summary>After the camera has moved.</summary>
    public override void LateFrame()
    {
        if (!Activated() || Scenes.MainCamera is not { } camera) return;
        _seen = Math.Clamp(_seen + (_isWanted ? 1 : -1) * Clock.Delta / FadesInSeconds, 0, 1);
        _isWanted = false;
        _zoom = MathUtils.Lerp(_zoom, IsSniper ? InSniperModeMultiplier : 1, MathUtils.ShareOfWay(ZoomPace, Clock.Delta));
        var at = camera.ToScreen(_middle);
        var side = _side * _zoom * PercentualSize / 100;
        Turning.IsOn = _seen > 0 && at.Z > 0;
        Turning.Position = new(MathF.Round(at.X), MathF.Round(at.Y), 0);
        Turning.Area.Size = new(MathF.Round(side * float.Lerp(ClosesInFrom, 1, _seen)));
        Turning.LocalAngles += new Vector3(0, 0, RotateSpeed * Clock.Delta);
        var sight = GameGuiManager.Instance!.ResolveGunSightScreenPointForRaycast() with { Z = 0 };
        var toLine = MathF.Abs(Vector3.Distance(Turning.Position, sight) - side / 2);
        Fade.Strength = _seen * (IsSniper ? AlphaInSniperMode : 1) * Math.Clamp((toLine - FreeMiddle) / FadesOver, 0, 1);
    }
}
