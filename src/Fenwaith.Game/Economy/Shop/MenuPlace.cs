namespace Fenwaith.Game;

/// <summary>What the player has opened in the menu: a page over the hangar, a panel beside it, both or neither.</summary>
internal sealed record MenuPlace(HangarPage? Page, string? PanelName)
{
    public static MenuPlace FindCurrent()
    {
        HangarPage? page = null;
        foreach (var overlay in Registry<IHangarOverlay>.All)
            if (overlay is HangarPage { IsOpen: true } openPage and not MenuPanelController) page = openPage;
        return new(page, MenuManager.Instance?.CurrentPanel?.PanelName);
    }
}
