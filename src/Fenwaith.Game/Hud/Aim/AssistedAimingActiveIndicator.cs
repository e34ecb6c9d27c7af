namespace Fenwaith.Game;

/// <summary>Lead indicator: shows where to aim to hit a moving enemy. The marker's tail points back to the enemy.</summary>
public sealed partial class AssistedAimingActiveIndicator : Component
{
    private const float FadeSeconds = 0.2f;

    private Vector3 _enemyPosition, _leadPoint;
    private float _opacity;
    private bool _isRequested; // whether Show has been called in this frame. Otherwise, the marker fades out

    public required Widget Marker { get; init; }
    public Color DefaultColor { get; init; } = Color.White;
    public Color AimedColor { get; init; } = new(1, 0, 0);

    public override void OnCreated() => Marker.Node.IsOn = false;

    /// <summary>Shows the marker. Must be called in every frame in which it should be visible.</summary>
    /// <param name="isAimed">Whether the gun is already aimed at the lead point.</param>
    public void Show(Vector3 enemyPosition, Vector3 leadPoint, float size, bool isAimed)
    {
        _enemyPosition = enemyPosition;
        _leadPoint = leadPoint;
        _isRequested = true;
        Marker.Node.Area.Size = new(size);
        Marker.Color = isAimed ? AimedColor : DefaultColor;
    }

    /// <summary>Updates the marker after the camera has moved.</summary>
    public override void OnLateFrame()
    {
        if ((!_isRequested && _opacity == 0) || Scenes.MainCamera is not { } camera) return;
        var (enemyOnScreen, leadPointOnScreen) = (camera.ToScreen(_enemyPosition), camera.ToScreen(_leadPoint));
        var isAppearing = _isRequested && leadPointOnScreen.Z > 0;
        _opacity = Math.Clamp(_opacity + (isAppearing ? 1 : -1) * Clock.Delta / FadeSeconds, 0, 1);
        _isRequested = false;
        Marker.Node.IsOn = _opacity > 0;
        Marker.Node.Position = leadPointOnScreen with { Z = 0 };
        var angle = MathF.Atan2(leadPointOnScreen.Y - enemyOnScreen.Y, leadPointOnScreen.X - enemyOnScreen.X);
        Marker.Node.LocalAngles = new(0, 0, float.RadiansToDegrees(angle));
        Marker.Color = Marker.Color with { A = _opacity };
    }
}
