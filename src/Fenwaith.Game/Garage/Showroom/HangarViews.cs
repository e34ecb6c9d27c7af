namespace Fenwaith.Game;

/// <summary>The views of the hangar, each with a camera path of its own. Our code calls them <see cref="HangarView"/>.</summary>
public enum PathEnum
{
    MainMenu, // the selected vehicle
    ShowRoom, // a vehicle or cannon from all sides
    TankSelectorInfo, // the vehicles of a garage
    Upgrades, // the carousel of cannons and upgrade stages
    BesidePanel, BesideWidePanel, // the selected vehicle, next to a page
}

/// <summary>Switches between the views of the hangar. Each has a node with its own objects and camera path.</summary>
public class HangarViews : Component
{
    public required IReadOnlyDictionary<HangarView, Node> Views { get; init; }
    public required HangarLens CameraLens { get; init; }

    public HangarView ActiveView { get; private set; }

    public void SwitchToView(HangarView view)
    {
        if (view == ActiveView) return;
        // The new view has to be on before the old one is switched off, because otherwise the camera would jump.
        Views[view].IsOn = true;
        Views[ActiveView].IsOn = false;
        ActiveView = view;
        CameraLens.Reset();
    }
}
