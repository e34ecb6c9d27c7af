namespace Fenwaith.Game;

/// <summary>
/// A page that lies over the hangar when it is open: garage, shop, messages. One is open at a time, and Escape closes it before it
/// reaches what is below.
/// </summary>
public interface IOverHangar : IKnown
{
    bool ShowNow { get; }
    void HidePanel();

    /// <summary>The player wants to leave. Some pages lead to the one before them.</summary>
    void GoBack() => HidePanel();
}
