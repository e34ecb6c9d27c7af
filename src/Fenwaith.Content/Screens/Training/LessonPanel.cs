namespace Fenwaith.Content;

/// <summary>The panel that tells the player what to do next in the tutorial. Its arrows point towards the target.</summary>
internal static class LessonPanel
{
    private const Key LeaveKey = Key.Backspace; // far away from the keys that the lessons teach

    public static TutorialInstructions Create()
    {
        var manager = CreateManager();
        return manager.PlaceOn(new Node("UITutorial") { new ScreenLayer(), Build(manager) });
    }

    private static TutorialInstructions CreateManager() => new()
    {
        TextLabel = Labels.CreateLabel("", Theme.LeadFontSize).WithWrapping(),
        StepLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.PrimaryColor, weight: FontWeight.SemiBold),
        DistanceLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.PrimaryColor),
        ToLeft = new() { Shape = IconSet.Left, Color = Theme.PrimaryColor },
        ToRight = new() { Shape = IconSet.Right, Color = Theme.PrimaryColor },
        ExitButton = Layout.Row(Layout.Text(UiText.LeaveTraining, Theme.SmallFontSize, Theme.MutedText),
            Badges.BuildKeyCap(LeaveKey.ToString())).Named("Leave"),
    };

    private static Node Build(TutorialInstructions manager)
    {
        var leaveButton = manager.ExitButton;
        leaveButton.Gap(10).Pad(12, 0).Height(SystemUtils.IsMobilePlatform ? 44 : 30).Pin(PinPoint.TopRight, 8, 8)
            .With(new Button { Clicked = TutorialInstructions.OnClickExitTutorialButton, Key = LeaveKey });
        return Layout.Column().Gap(6).Pad(28, 16).Width(880).With(Frames.CreatePanel()).Named("Lesson")
            .Pin(PinPoint.Top, insetY: Theme.ScreenMargin).WithChildren(
                Layout.Text(manager.StepLabel),
                Layout.Text(manager.TextLabel),
                Layout.Row(BuildDirection(manager.ToLeft), Layout.Text(manager.DistanceLabel), BuildDirection(manager.ToRight))
                    .Gap(10).Align(Alignment.Centre),
                leaveButton);

        static Node BuildDirection(Icon arrow) => new Node("Sign", size: new(44)) { arrow }.Size(44, 44);
    }
}
