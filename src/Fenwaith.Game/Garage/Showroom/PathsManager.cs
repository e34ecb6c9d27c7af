namespace Fenwaith.Game;

/// <summary>The views of the hangar: the selected vehicle alone or next to a page, the showroom, a garage, or the upgrades.</summary>
public enum PathEnum { MainMenu, ShowRoom, TankSelectorInfo, Upgrades, BesidePanel, BesideWidePanel }

/// <summary>
/// Switches between the views of the hangar. Each view has a node with its own objects and camera path. The camera moves smoothly to the
/// new view.
/// </summary>
public sealed class PathsManager : Component
{
    public required IReadOnlyDictionary<PathEnum, Node> Views { get; init; }
    public required CameraAspect CameraLens { get; init; }

    /// <summary>The camera paths of a garage. They are only needed if its vehicles aren't in a straight line.</summary>
    public GaragePaths? tankSelectorPaths { get; set; }
    public string CurrentSelectorName { get; private set; } = "";

    private PathEnum _active;

    public PathEnum GetActivePath() => _active;

    public void SwitchToView(PathEnum view)
    {
        if (view == _active) return;
        Views[view].IsOn = true; // the new view has to be on before the old one is switched off, because otherwise the camera would jump
        Views[_active].IsOn = false;
        _active = view;
        CameraLens.Reset();
    }

    /// <summary>Loads the camera paths with this name. If other camera paths are already loaded, they are kept.</summary>
    public void SetCurrentSelectorName(string name)
    {
        CurrentSelectorName = name.Trim();
        if (tankSelectorPaths != null || CurrentSelectorName == "") return;
        var pathsNode = Library.Find<Template>("Path/" + CurrentSelectorName)?.Instantiate(Views[PathEnum.TankSelectorInfo]);
        tankSelectorPaths = pathsNode?.Get<GaragePaths>();
    }

    /// <summary>Moves the camera to a vehicle in the garage whose camera paths are loaded.</summary>
    public void SetPaths(int pathIndex) => tankSelectorPaths?.Setup(pathIndex);
}
