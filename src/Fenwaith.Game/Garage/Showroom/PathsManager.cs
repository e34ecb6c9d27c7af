namespace Fenwaith.Game;

/// <summary>What the hangar shows: the chosen vehicle, alone or beside a panel, the showroom, a garage's row, or what can be upgraded.</summary>
public enum PathEnum { MainMenu, ShowRoom, TankSelectorInfo, Upgrades, BesidePanel }

/// <summary>
/// Switches between the hangar's views. Each has a node with all that belongs to it alone, among that the path that leads the camera:
/// the camera glides over to the new one.
/// </summary>
public sealed class PathsManager : Component
{
    public required IReadOnlyDictionary<PathEnum, Node> Views { get; init; }
    public required CameraAspect Lens { get; init; }

    private PathEnum _active;

    public PathEnum GetActivePath() => _active;

    public void SwitchTo(PathEnum view)
    {
        if (view == _active) return;
        Views[view].IsOn = true; // before the old one goes, or the camera would jump
        Views[_active].IsOn = false;
        _active = view;
        Lens.Reset();
    }
}
