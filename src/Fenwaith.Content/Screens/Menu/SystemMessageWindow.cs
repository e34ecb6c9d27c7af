namespace Fenwaith.Content;

/// <summary>The window that shows the menu's messages and questions, one at a time.</summary>
public static class SystemMessageWindow
{
    [Resource("DynaUI/Windows/WindowSystemMessage")]
    internal static Node Build()
    {
        WindowsSystemMessagesuUI window = null!;
        var (firstField, secondField) = (BuildField("Entry"), BuildField("Second"));
        var (yesLabel, noLabel) = (Frames.Text(""), Frames.Text(""));
        var yesButton = Buttons.Primary(Phrase.Untranslated(""), () => window.OnClickYes(), height: Buttons.AnswerHeight,
            label: yesLabel);
        var noButton = Buttons.Secondary(Phrase.Untranslated(""), () => window.OnClickNo(), height: Buttons.AnswerHeight,
            label: noLabel);
        var titleLabel = Frames.Text("", Theme.Head, weight: FontWeight.Bold).Wrapped();
        var iconRing = Dialogs.Ring(out var icon, out var ring);
        icon.Shape = IconSet.Info;
        var frame = Dialogs.FrameWithRing(iconRing,
            Layout.Text(titleLabel),
            Layout.WrappedText(out var textLabel, Theme.Body, Theme.MutedText),
            firstField.Node,
            secondField.Node,
            UiElements.LoadingIndicator().AssignTo(out var loadingIndicator),
            Layout.Space(4),
            Dialogs.AnswerButtons(noButton.Named("No"), yesButton.Named("Yes")));
        frame.Add(Dialogs.CloseButton(() => window.HidePanel()).AssignTo(out var closeButton));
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
        return Dialogs.ModalWindow("WindowSystemMessage", window, frame).WithChildren(Dialogs.CloseOnEscape(() => window.HidePanel()));

        void ShowTone(MessageTone tone)
        {
            (icon.Shape, var color) = GetIcon(tone);
            icon.Color = ring.BorderColor = ring.BorderBottomColor = color;
        }
    }

    private static MessageField BuildField(string name)
    {
        var node = TextFields.LabelledField(Phrase.Untranslated(""), new TextEntry(), out var outline).Named(name);
        return new(node, node.Child(0).Get<Label>()!, outline);
    }

    private static (VectorIcon Icon, Color Color) GetIcon(MessageTone tone) => tone switch
    {
        MessageTone.Good => (IconSet.Check, Theme.Good),
        MessageTone.Problem => (IconSet.Warning, Theme.Bad),
        MessageTone.Question => (IconSet.Exit, Theme.Action),
        MessageTone.Person => (IconSet.Person, Theme.Action),
        MessageTone.Mail => (IconSet.Mail, Theme.Action),
        MessageTone.Waiting => (IconSet.Clock, Theme.MutedText),
        MessageTone.Gift => (IconSet.Star, Theme.Gold),
        MessageTone.Premium => (IconSet.Diamond, Theme.Premium),
        MessageTone.Weapon => (IconSet.Shell, Theme.Action),
        MessageTone.Controller => (IconSet.Gear, Theme.Action),
        MessageTone.Clan => (IconSet.Clan, Theme.Action),
        MessageTone.Money => (IconSet.Gold, Theme.Gold),
        _ => (IconSet.Info, Theme.Action),
    };
}
