namespace Fenwaith.Content;

/// <summary>The window that shows the menu's messages and questions, one at a time.</summary>
public static class SystemMessageWindow
{
    [Resource("DynaUI/Windows/WindowSystemMessage")]
    internal static Node Build()
    {
        WindowsSystemMessagesuUI window = null!;
        var (firstField, secondField) = (BuildField("Entry"), BuildField("Second"));
        var (yesLabel, noLabel) = (Frames.CreateLabel(""), Frames.CreateLabel(""));
        var yesButton = Buttons.BuildPrimaryButton(Phrase.FromText(""), () => window.OnClickYes(), height: Buttons.AnswerHeight,
            label: yesLabel);
        var noButton = Buttons.BuildSecondaryButton(Phrase.FromText(""), () => window.OnClickNo(), height: Buttons.AnswerHeight,
            label: noLabel);
        var titleLabel = Frames.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold).WithWrapping();
        var iconRing = Dialogs.BuildRing(out var icon, out var ring);
        icon.Shape = IconSet.Info;
        var frame = Dialogs.BuildFrameWithRing(iconRing,
            Layout.Text(titleLabel),
            Layout.BuildWrappedText(out var textLabel, Theme.BodyFontSize, Theme.MutedText),
            firstField.Node,
            secondField.Node,
            UiElements.BuildLoadingIndicator().AssignTo(out var loadingIndicator),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(noButton.Named("No"), yesButton.Named("Yes")));
        frame.Add(Dialogs.BuildCloseButton(() => window.HidePanel()).AssignTo(out var closeButton));
        window = new()
        {
            TitleLabel = titleLabel,
            TextLabel = textLabel,
            YesLabel = yesLabel,
            NoLabel = noLabel,
            YesButton = yesButton.Get<Button>()!,
            NoButton = noButton.Get<Button>()!,
            WaitingDots = loadingIndicator,
            CloseButton = closeButton,
            First = firstField,
            Second = secondField,
            ApplyTone = ShowTone,
        };
        return Dialogs.BuildModalWindow("WindowSystemMessage", window, frame).WithChildren(Dialogs.CloseOnEscape(() => window.HidePanel()));

        void ShowTone(MessageTone tone)
        {
            (icon.Shape, var color) = GetIcon(tone);
            icon.Color = ring.BorderColor = ring.BorderBottomColor = color;
        }
    }

    private static MessageField BuildField(string name)
    {
        var node = TextFields.BuildLabelledField(Phrase.FromText(""), new TextEntry(), out var outline).Named(name);
        return new(node, node.Child(0).Get<Label>()!, outline);
    }

    private static (VectorIcon Icon, Color Color) GetIcon(MessageTone tone) => tone switch
    {
        MessageTone.Good => (IconSet.Check, Theme.SuccessColor),
        MessageTone.Problem => (IconSet.Warning, Theme.DangerColor),
        MessageTone.Question => (IconSet.Exit, Theme.PrimaryColor),
        MessageTone.Person => (IconSet.Person, Theme.PrimaryColor),
        MessageTone.Mail => (IconSet.Mail, Theme.PrimaryColor),
        MessageTone.Waiting => (IconSet.Clock, Theme.MutedText),
        MessageTone.Gift => (IconSet.Star, Theme.Gold),
        MessageTone.Premium => (IconSet.Diamond, Theme.Premium),
        MessageTone.Weapon => (IconSet.Shell, Theme.PrimaryColor),
        MessageTone.Controller => (IconSet.Gear, Theme.PrimaryColor),
        MessageTone.Clan => (IconSet.Clan, Theme.PrimaryColor),
        MessageTone.Money => (IconSet.Gold, Theme.Gold),
        _ => (IconSet.Info, Theme.PrimaryColor),
    };
}
