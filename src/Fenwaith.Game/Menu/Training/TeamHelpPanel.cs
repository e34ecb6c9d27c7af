namespace Fenwaith.Game;

/// <summary>A help page in English and Russian, which shows one language at a time. Only used by the test scene "UnusedWidgets".</summary>
public sealed class TeamHelpPanel : Component
{
    public required Node engHelp { get; init; }
    public required Node rusHelp { get; init; }

    public void OnClickENG() => (engHelp.IsOn, rusHelp.IsOn) = (true, false);
    public void OnClickRUS() => (engHelp.IsOn, rusHelp.IsOn) = (false, true);
}
