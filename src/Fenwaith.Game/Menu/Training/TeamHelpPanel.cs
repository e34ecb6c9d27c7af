namespace Fenwaith.Game;

/// <summary>
/// A page of help that stands there in both languages, one of which is seen. For a new page; the visual scene "SmallHelp" shows it.
/// </summary>
public sealed class TeamHelpPanel : Component
{
    public required Node engHelp { get; init; }
    public required Node rusHelp { get; init; }

    public void OnClickENG() => (engHelp.IsOn, rusHelp.IsOn) = (true, false);
    public void OnClickRUS() => (engHelp.IsOn, rusHelp.IsOn) = (false, true);
}
