namespace Fenwaith.Content;

/// <summary>The window that shows the menu's messages and questions, one at a time.</summary>
public static class SystemMessageWindow
{
    [Resource("DynaUI/Windows/WindowSystemMessage")]
    internal static Node Build()
    {
        WindowsSystemMessagesuUI window = null!;
        var (first, second) = (BuildField("Entry"), BuildField("Second"));
        var (yes, no) = (Frames.Text(""), Frames.Text(""));
        var yesButton = Buttons.Main(Phrase.Untranslated(""), () => window.OnClickYes(), height: Buttons.AnswerHeight, label: yes);
        var noButton = Buttons.Secondary(Phrase.Untranslated(""), () => window.OnClickNo(), height: Buttons.AnswerHeight, label: no);
        var title = Frames.Text("", Theme.Head, weight: FontWeight.Bold).Wrapped();
        var head = Dialogs.Ring(out var sign, out var ring);
        sign.Shape = IconSet.Info;
        var frame = Dialogs.FrameWithRing(head,
            Kit.Text(title),
            Kit.Lines(out var text, Theme.Body, Theme.Soft),
            first.Node,
            second.Node,
            Parts.Waiting().As(out var dots),
            Kit.Space(4),
            Dialogs.Answers(noButton.Named("No"), yesButton.Named("Yes")));
        frame.Add(Dialogs.CloseButton(() => window.HidePanel()).As(out var cross));
        window = new()
        {
            TitleLabel = title,
            TextLabel = text,
            YesLabel = yes,
            NoLabel = no,
            YesButton = yesButton.Get<Button>()!,
            NoButton = noButton.Get<Button>()!,
            WaitingDots = dots,
            CloseButton = cross,
            First = first,
            Second = second,
            ShowTone = Show,
        };
        return Dialogs.Modal("WindowSystemMessage", window, frame).And(Dialogs.CloseOnEscape(() => window.HidePanel()));

        void Show(MessageTone tone)
        {
            (sign.Shape, var color) = GetIcon(tone);
            sign.Color = ring.BorderColor = ring.LineBottom = color;
        }
    }

    private static MessageField BuildField(string name)
    {
        var node = Entries.Named(Phrase.Untranslated(""), new TextEntry(), out var look).Named(name);
        return new(node, node.Child(0).Get<Label>()!, look);
    }

    private static (VectorIcon Sign, Color Color) GetIcon(MessageTone tone) => tone switch
    {
        MessageTone.Good => (IconSet.Check, Theme.Good),
        MessageTone.Problem => (IconSet.Warning, Theme.Bad),
        MessageTone.Question => (IconSet.Exit, Theme.Action),
        MessageTone.Person => (IconSet.Person, Theme.Action),
        MessageTone.Mail => (IconSet.Mail, Theme.Action),
        MessageTone.Waiting => (IconSet.Clock, Theme.Soft),
        MessageTone.Gift => (IconSet.Star, Theme.Gold),
        MessageTone.Premium => (IconSet.Diamond, Theme.Premium),
        MessageTone.Weapon => (IconSet.Shell, Theme.Action),
        MessageTone.Controller => (IconSet.Gear, Theme.Action),
        MessageTone.Clan => (IconSet.Clan, Theme.Action),
        MessageTone.Money => (IconSet.Gold, Theme.Gold),
        _ => (IconSet.Info, Theme.Action),
    };
}
