namespace Fenwaith.Game;

/// <summary>A ring around the enemy near the sight. Within it aim help has him; then it takes his side's colour.</summary>
public sealed class AssistedAimingStaticIndicator : Component
{
    private const float FadesInSeconds = 0.15f;

    private Vector3 _middle;
    private float _radius, _seen;
    private bool _isWanted, _isHeld;

    /// <summary>The parts of the ring; they fill their node's area, which grows and turns.</summary>
    public required IReadOnlyList<Widget> Ring { get; init; }
    public required Node Turning { get; init; }
    public Color DefaultColor { get; init; } = Color.White;
    public Color LockColor { get; init; } = new(1, 0, 0);

    /// <summary>Degrees a second.</summary>
    public float RotateSpeed { get; init; } = 25;

    /// <summary>The scope shows little beside the enemy, so the ring is fainter there.</summary>
    public float AlphaInSniperMode { get; init; } = 0.5f;

    public override void Created() => Turning.IsOn = false;

    /// <summary>Called in each frame in which it shall be seen.</summary>
    /// <param name="radius">Metres.</param>
    public void Show(Vector3 middle, float radius, bool isHeld) => (_middle, _radius, _isHeld, _isWanted) = (middle, radius, isHeld, !GameNetwork.IsVeteranRoom());

    /// <summary>After the camera has moved.</summary>
    public override void LateFrame()
    {
        _seen = Math.Clamp(_seen + (_isWanted ? 1 : -1) * Clock.Delta / FadesInSeconds, 0, 1);
        _isWanted = false;
        if (Scenes.MainCamera is not { } camera) return;
        var at = camera.ToScreen(_middle);
        Turning.IsOn = _seen > 0 && at.Z > 0;
        if (!Turning.IsOn) return;
        Turning.Position = at with { Z = 0 };
        Turning.Area.Size = new(2 * (camera.ToScreen(_middle + camera.Node.Up * _radius).Y - at.Y));
        Turning.LocalAngles += new Vector3(0, 0, RotateSpeed * Clock.Delta);
        var color = (_isHeld ? LockColor : DefaultColor).Fade(_seen * (GameManager.Instance is { IsActiveSniper: true } ? AlphaInSniperMode : 1));
        foreach (var part in Ring) part.Color = color;
    }
}
