namespace Fenwaith.Game;

/// <summary>Shows where to aim to hit a moving enemy. The marker's tail points back to the enemy.</summary>
public class LeadMarker : Component
{
    private readonly MarkerFade _fade = new();
    private Vector3 _enemyPosition, _leadPoint;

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
        _fade.Request();
        Marker.Node.Area.Size = new(size);
        Marker.Color = isAimed ? AimedColor : DefaultColor;
    }

    public override void OnLateFrame()
    {
        if (!_fade.IsVisible || Scenes.MainCamera is not { } camera) return;
        var (enemyOnScreen, leadPointOnScreen) = (camera.ToScreen(_enemyPosition), camera.ToScreen(_leadPoint));
        _fade.Update(Clock.Delta, isInView: leadPointOnScreen.Z > 0);
        Marker.Node.IsOn = _fade.Opacity > 0;
        Marker.Node.Position = leadPointOnScreen with { Z = 0 };
        var angle = MathF.Atan2(leadPointOnScreen.Y - enemyOnScreen.Y, leadPointOnScreen.X - enemyOnScreen.X);
        Marker.Node.LocalAngles = new(0, 0, float.RadiansToDegrees(angle));
        Marker.Color = Marker.Color with { A = _fade.Opacity };
    }
}
