namespace Fenwaith.Content;

/// <summary>The window that shows the menu's messages and questions, one at a time.</summary>
public static class SystemMessageWindow
{
    [Resource("DynaUI/Windows/WindowSystemMessage")]
    internal static Node Build()
    {
        var emptyText = Phrase.FromText(""); // each message sets the texts of the buttons
        var (yesLabel, noLabel) = (Labels.CreateLabel(""), Labels.CreateLabel(""));
        var yesButton = Buttons.BuildPrimaryButton(emptyText, height: Buttons.AnswerButtonHeight, label: yesLabel).Named("Yes");
        var noButton = Buttons.BuildSecondaryButton(emptyText, height: Buttons.AnswerButtonHeight, label: noLabel).Named("No");
        var icon = new Icon { Shape = IconSet.Info };
        var ring = Dialogs.CreateRingBackground();
        var window = new SystemMessageView
        {
            TitleLabel = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold).WithWrapping(),
            TextLabel = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping(),
            YesLabel = yesLabel,
            NoLabel = noLabel,
            YesButton = yesButton.Get<Button>()!,
            NoButton = noButton.Get<Button>()!,
            WaitingDots = ProgressBars.BuildLoadingIndicator(),
            CloseButton = Dialogs.BuildCloseButton(),
            FirstField = CreateField("Entry"),
            SecondField = CreateField("Second"),
            ShowTopic = ShowIcon,
        };
        var frame = Dialogs.BuildFrameWithRing(Dialogs.BuildRing(icon, ring),
            Layout.Text(window.TitleLabel),
            Layout.Text(window.TextLabel),
            window.FirstField.Node,
            window.SecondField.Node,
            window.WaitingDots,
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(noButton.WhenClicked(window.OnClickNo), yesButton.WhenClicked(window.OnClickYes)));
        frame.Add(window.CloseButton.WhenClicked(window.Close));
        return Dialogs.BuildModalWindow("WindowSystemMessage", window, frame).WithChildren(Dialogs.BuildEscapeButton(window.Close));

        void ShowIcon(MessageTopic topic)
        {
            (icon.Shape, icon.Color) = GetIcon(topic);
            ring.WithBorder(icon.Color, ring.BorderWidth);
        }
    }

    /// <summary>A text field for messages that ask for something, such as a name.</summary>
    private static MessageField CreateField(string name)
    {
        var outline = TextFields.CreateOutline(new TextEntry());
        var node = TextFields.BuildLabelledField(Phrase.FromText(""), outline).Named(name);
        return new(node, node.Child(0).Get<Label>()!, outline);
    }

    private static (VectorIcon Icon, Color Color) GetIcon(MessageTopic topic) => topic switch
    {
        MessageTopic.Good => (IconSet.Check, Theme.SuccessColor),
        MessageTopic.Problem => (IconSet.Warning, Theme.DangerColor),
        MessageTopic.Question => (IconSet.Exit, Theme.PrimaryColor),
        MessageTopic.Person => (IconSet.Person, Theme.PrimaryColor),
        MessageTopic.Mail => (IconSet.Mail, Theme.PrimaryColor),
        MessageTopic.Waiting => (IconSet.Clock, Theme.MutedText),
        MessageTopic.Gift => (IconSet.Star, Theme.Gold),
        MessageTopic.Premium => (IconSet.Diamond, Theme.Premium),
        MessageTopic.Weapon => (IconSet.Shell, Theme.PrimaryColor),
        MessageTopic.Controller => (IconSet.Gear, Theme.PrimaryColor),
        MessageTopic.Clan => (IconSet.Clan, Theme.PrimaryColor),
        MessageTopic.Money => (IconSet.Gold, Theme.Gold),
        _ => (IconSet.Info, Theme.PrimaryColor),
    };
}
