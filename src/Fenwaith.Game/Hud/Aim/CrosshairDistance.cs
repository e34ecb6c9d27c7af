namespace Fenwaith.Game;

/// <summary>Shows the distance, in metres, to the point that the player looks at.</summary>
public sealed class CrosshairDistance : Component
{
    private const float MaxShownMetres = 999;

    private GameManager? _battle;
    private int? _shownMetres; // 0 if it's too far to be shown. Null before the first frame

    public required Label Label { get; init; }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnFrame()
    {
        if (_battle?.Vehicles.Own is not { } ownVehicle) return;
        var distance = Vector3.Distance(ownVehicle.Aiming.Player.AimPoint, ownVehicle.Node.Position);
        var shownMetres = distance > MaxShownMetres ? 0 : (int)distance;
        if (shownMetres == _shownMetres) return;
        _shownMetres = shownMetres;
        Label.Text = shownMetres == 0 ? "" : UiText.Metres.Format(shownMetres);
    }
}
