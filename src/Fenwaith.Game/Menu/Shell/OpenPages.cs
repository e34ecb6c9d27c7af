namespace Fenwaith.Game;

/// <summary>The pages and side panels that cover the hangar. Opening a page closes all others.</summary>
internal sealed class OpenPages(SidePanels sidePanels)
{
    private static IHangarOverlay? TopPage
    {
        get
        {
            var pages = Registry<IHangarOverlay>.All;
            for (var i = pages.Length - 1; i >= 0; i--)
                if (pages[i].IsOpen) return pages[i];
            return null;
        }
    }

    public bool AreAllClosed => TopPage == null && sidePanels.OpenPanel == null;

    public void CloseOthers(HangarPage openingPage)
    {
        foreach (var page in Registry<IHangarOverlay>.All)
            if (page != openingPage && page.IsOpen) page.Close();
        sidePanels.Close();
    }

    /// <summary>Goes back in the topmost page or panel, which usually closes it.</summary>
    /// <returns>False if none is open.</returns>
    public bool TryGoBack()
    {
        if (TopPage is { } page) page.GoBack();
        else if (sidePanels.OpenPanel != null) sidePanels.GoBack();
        else return false;
        return true;
    }
}

/// <summary>A page that covers the hangar, such as the garage or the shop. Only the message window can open over another page.</summary>
public interface IHangarOverlay : IRegistered
{
    bool IsOpen { get; }
    void Close();

    /// <summary>Called when the player goes back, for example with Escape. Some pages then show a previous view.</summary>
    void GoBack() => Close();
}
