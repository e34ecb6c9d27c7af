namespace Fenwaith.Game;

/// <summary>A help page that contains both languages and shows one of them. Only the test scene "SmallHelp" uses it so far.</summary>
public sealed class TeamHelpPanel : Component
{
    public required Node engHelp { get; init; }
    public required Node rusHelp { get; init; }

    public void OnClickENG() => (engHelp.IsOn, rusHelp.IsOn) = (true, false);
    public void OnClickRUS() => (engHelp.IsOn, rusHelp.IsOn) = (false, true);
}
