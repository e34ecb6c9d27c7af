namespace Fenwaith.Game;

/// <summary>The views of the hangar: the selected vehicle alone or next to a page, the showroom, a garage, or the upgrades.</summary>
public enum PathEnum { MainMenu, ShowRoom, TankSelectorInfo, Upgrades, BesidePanel, BesideWidePanel }

/// <summary>
/// Switches between the views of the hangar. Each view has a node with its own objects and camera path. The camera moves smoothly to the
/// new view.
/// </summary>
public sealed partial class PathsManager : Component
{
    public required IReadOnlyDictionary<PathEnum, Node> Views { get; init; }
    public required CameraAspect CameraLens { get; init; }

    public PathEnum ActiveView { get; private set; }

    public void SwitchToView(PathEnum view)
    {
        if (view == ActiveView) return;
        Views[view].IsOn = true; // the new view has to be on before the old one is switched off, because otherwise the camera would jump
        Views[ActiveView].IsOn = false;
        ActiveView = view;
        CameraLens.Reset();
    }
}
