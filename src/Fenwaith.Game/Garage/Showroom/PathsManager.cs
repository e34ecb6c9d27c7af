namespace Fenwaith.Game;

/// <summary>The views of the hangar: the selected vehicle, alone or beside a page, the showroom, a garage, or the upgrades.</summary>
public enum PathEnum { MainMenu, ShowRoom, TankSelectorInfo, Upgrades, BesidePanel, BesideWidePanel }

/// <summary>
/// Switches between the views of the hangar. Each view has a node with its own objects and camera path. The camera moves smoothly to the
/// new view.
/// </summary>
public sealed class PathsManager : Component
{
    public required IReadOnlyDictionary<PathEnum, Node> Views { get; init; }
    public required CameraAspect Lens { get; init; }

    /// <summary>The camera paths of a garage. Only needed if its vehicles don't stand in a line.</summary>
    public GaragePaths? tankSelectorPaths { get; set; }
    public string CurrentSelectorName { get; private set; } = "";

    private PathEnum _active;

    public PathEnum GetActivePath() => _active;

    public void SwitchTo(PathEnum view)
    {
        if (view == _active) return;
        Views[view].IsOn = true; // before the old one is switched off, or the camera would jump
        Views[_active].IsOn = false;
        _active = view;
        Lens.Reset();
    }

    /// <summary>Loads the camera paths with this name. Once some are loaded, later names don't replace them.</summary>
    public void SetCurrentSelectorName(string name)
    {
        CurrentSelectorName = name.Trim();
        if (tankSelectorPaths != null || CurrentSelectorName == "") return;
        var row = Library.Find<Template>("Path/" + CurrentSelectorName)?.Instantiate(Views[PathEnum.TankSelectorInfo]);
        tankSelectorPaths = row?.Get<GaragePaths>();
    }

    /// <summary>Moves the camera to a vehicle in the garage whose paths are loaded.</summary>
    public void SetPaths(int pathIndex) => tankSelectorPaths?.Setup(pathIndex);
}
