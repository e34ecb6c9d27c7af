namespace Fenwaith.Game;

/// <summary>Which buttons of the menu's tour the player still has to press. The profile has one bit for each button.</summary>
internal sealed class TourProgress(UserSettings settings)
{
    public bool IsPending(TapPointer step) => (settings.HelpHand & GetBit(step)) != 0;

    /// <summary>Counts a button as pressed.</summary>
    /// <returns>The next button of the same lesson, or null if the lesson is complete.</returns>
    public TapPointer? Complete(TapPointer step)
    {
        settings.HelpHand &= ~GetBit(step);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        var nextStep = TapPointer.All.ElementAtOrDefault(TapPointer.All.IndexOf(step) + 1);
        return nextStep?.LessonNumber == step.LessonNumber ? nextStep : null;
    }

    private static int GetBit(TapPointer step) => 1 << TapPointer.All.IndexOf(step);
}
