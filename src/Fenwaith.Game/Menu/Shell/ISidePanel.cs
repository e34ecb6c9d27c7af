namespace Fenwaith.Game;

/// <summary>The content of a side panel that slides in over the hangar.</summary>
public interface ISidePanel
{
    void OnOpened();

    /// <summary>Returns to the panel's first view.</summary>
    /// <returns>False if that view is already shown, so that the panel closes.</returns>
    bool TryGoBack() => false;
}
