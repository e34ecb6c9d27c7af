namespace Fenwaith.Game;

/// <summary>A step of the menu's tour for new players: a button that they are shown and have to press.</summary>
/// <param name="LessonNumber">The steps of one lesson follow each other. The next lesson begins when the menu opens again.</param>
/// <param name="PrecedingButton">Name of another button on the page that the tour shows before this one, if any.</param>
public sealed record TapPointer(int LessonNumber, string Panel, string Button, string PrecedingButton = "")
{
    public const string BackButton = "Back", TrainingButton = "Training";
    public const string TopPanel = "TopPanel", MenuPanel = "MenuPanel", MenuButton = "MenuButton";

    // New steps have to be added at the end, because profiles store by index which of them the player still has to complete.
    public static readonly ImmutableArray<TapPointer> All =
    [
        new(1, "BottomPanel",                "Play"),
        new(2, TopPanel,                     MenuButton),
        new(2, MenuPanel,                    TrainingButton),
        new(3, "BottomPanel",                "Cannon"),
        new(3, "UpgradePanel",               BackButton, PrecedingButton: "Offer"),
        new(4, TopPanel,                     MenuButton),
        new(4, MenuPanel,                    "Garage"),
        new(4, "TankSelectorPanel",          BackButton, PrecedingButton: UiText.MossGarage.Name),
        new(5, "RightPanel",                 "Rating"),
        new(6, TopPanel,                     MenuButton),
        new(6, MenuPanel,                    "Options"),
        new(6, PanelState.OptionsPanelName,  BackButton),
        new(7, "LeftPanel",                  "slot01"),
        new(7, "BoosterPanel",               BackButton),
    ];

    /// <summary>Whether this is the button that closes a page. It only exists while the page is open.</summary>
    public bool IsBackButton => Button == BackButton;
}

/// <summary>Which steps of the menu's tour the player still has to complete. The profile has one bit for each step.</summary>
internal sealed class TourProgress(UserSettings profile)
{
    public bool IsPending(TapPointer step) => (profile.HelpPointers & GetBit(step)) != 0;

    /// <returns>The next step of the same lesson, or null if the lesson is complete.</returns>
    public TapPointer? Complete(TapPointer step)
    {
        profile.HelpPointers &= ~GetBit(step);
        var nextStep = TapPointer.All.ElementAtOrDefault(TapPointer.All.IndexOf(step) + 1);
        return nextStep?.LessonNumber == step.LessonNumber ? nextStep : null;
    }

    private static int GetBit(TapPointer step) => 1 << TapPointer.All.IndexOf(step);
}
