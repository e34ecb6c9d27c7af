namespace Fenwaith.Game;

/// <summary>
/// A page that covers the hangar while it is open, such as the garage, the shop or the chat panel. Only one page is open at a time, but the
/// message window can open over it. Escape closes the topmost one first.
/// </summary>
public interface IHangarOverlay : IRegistered
{
    bool IsOpen { get; }
    void Close();

    /// <summary>
    /// Called when the player goes back, for example with the Escape key. Some pages return to a previous one instead of closing.
    /// </summary>
    void GoBack() => Close();
}
