namespace Fenwaith.Game;

/// <summary>
/// Which buttons of the menu's tour the player still has to press. Buttons are identified by their index in <see cref="TapPointer.All"/>.
/// </summary>
internal static class TourProgress
{
    public static bool IsPending(int index) => (UserSettings.Instance.HelpHand & 1 << index) != 0;

    /// <summary>Counts a button as pressed.</summary>
    /// <returns>The next button of the same lesson, or null if the lesson is complete.</returns>
    public static int? Complete(int index)
    {
        UserSettings.Instance.HelpHand &= ~(1 << index);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        var nextIndex = index + 1;
        var isInLesson = nextIndex < TapPointer.All.Length && TapPointer.All[nextIndex].LessonNumber == TapPointer.All[index].LessonNumber;
        return isInLesson ? nextIndex : null;
    }
}
