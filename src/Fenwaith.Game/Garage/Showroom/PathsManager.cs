namespace Fenwaith.Game;

/// <summary>
/// What the hangar shows: the chosen vehicle, alone or beside a panel, the showroom, a garage's row, or what can be upgraded.
/// </summary>
public enum PathEnum { MainMenu, ShowRoom, TankSelectorInfo, Upgrades, BesidePanel, BesideWidePanel }

/// <summary>
/// Switches between the hangar's views. Each has a node with all that belongs to it alone, among that the path that leads the camera:
/// the camera glides over to the new one.
/// </summary>
public sealed class PathsManager : Component
{
    public required IReadOnlyDictionary<PathEnum, Node> Views { get; init; }
    public required CameraAspect Lens { get; init; }

    /// <summary>For a garage whose spots don't stand in a line.</summary>
    public GaragePaths? tankSelectorPaths { get; set; }
    public string CurrentSelectorName { get; private set; } = "";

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

    /// <summary>The first one that is named is made, and serves from then on.</summary>
    public void SetCurrentSelectorName(string name)
    {
        CurrentSelectorName = name.Trim();
        if (tankSelectorPaths != null || CurrentSelectorName == "") return;
        var row = Library.Find<Template>("Path/" + CurrentSelectorName)?.Make(Views[PathEnum.TankSelectorInfo]);
        tankSelectorPaths = row?.Get<GaragePaths>();
    }

    /// <summary>Puts the camera before a spot of that garage.</summary>
    public void SetPaths(int pathIndex) => tankSelectorPaths?.Setup(pathIndex);
}
