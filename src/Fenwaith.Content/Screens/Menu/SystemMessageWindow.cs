namespace Fenwaith.Content;

/// <summary>The window of the menu's messages. All of them share its parts.</summary>
public static class SystemMessageWindow
{
    [Resource("DynaUI/Windows/WindowSystemMessage")]
    internal static Node Build()
    {
        var (title, text) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold).Wrapped(), Frames.Text("", Theme.Body, Theme.Soft).Wrapped());
        var (first, second) = (Field("Entry"), Field("Second"));
        var head = Dialogs.Ring(out var sign, out var ring);
        sign.Sketch = Signs.Info;
        var (yes, no) = (Frames.Text(""), Frames.Text(""));
        WindowsSystemMessagesuUI window = null!;
        var yesButton = Buttons.Main(Phrase.Same(""), () => window.OnClickYes(), height: Buttons.AnswerHeight, label: yes);
        var noButton = Buttons.Quiet(Phrase.Same(""), () => window.OnClickNo(), height: Buttons.AnswerHeight, label: no);
        var (dots, cross) = (Parts.Waiting(), Dialogs.Cross(() => window.HidePanel()));
        window = new()
        {
            TitleLabel = title, TextLabel = text, YesLabel = yes, NoLabel = no, YesButton = yesButton.Get<Button>()!, NoButton = noButton.Get<Button>()!,
            WaitingDots = dots, Cross = cross, First = first, Second = second,
            ShowTone = tone => (sign.Sketch, sign.Color, ring.Line, ring.LineBottom) = Look(tone),
        };
        return Dialogs.Over("WindowSystemMessage", window, Kit.Column(
            Kit.Space(26), Kit.Text(title), Kit.Text(text), first.Node, second.Node, dots, Kit.Space(4), Dialogs.Answers(noButton.Named("No"), yesButton.Named("Yes")))
            .Gap(16).Pad(34, 30).Wide(Dialogs.Width).With(Frames.Window()).And(head, cross).Named("Frame"))
            .And(Dialogs.Escape(() => window.HidePanel()));
    }

    private static MessageField Field(string name)
    {
        var node = Entries.Named(Phrase.Same(""), new TextEntry(), out var look).Named(name);
        return new(node, node.Child(0).Get<Label>()!, look);
    }

    private static (Sketch, Color, Color, Color) Look(MessageTone tone)
    {
        var (sketch, color) = tone switch
        {
            MessageTone.Good => (Signs.Check, Theme.Good),
            MessageTone.Problem => (Signs.Warning, Theme.Bad),
            MessageTone.Question => (Signs.Exit, Theme.Action),
            MessageTone.Person => (Signs.Person, Theme.Action),
            MessageTone.Mail => (Signs.Mail, Theme.Action),
            MessageTone.Waiting => (Signs.Clock, Theme.Soft),
            MessageTone.Gift => (Signs.Star, Theme.Gold),
            MessageTone.Premium => (Signs.Diamond, Theme.Premium),
            MessageTone.Weapon => (Signs.Shell, Theme.Action),
            MessageTone.Controller => (Signs.Gear, Theme.Action),
            MessageTone.Clan => (Signs.Clan, Theme.Action),
            MessageTone.Money => (Signs.Gold, Theme.Gold),
            _ => (Signs.Info, Theme.Action),
        };
        return (sketch, color, color, color);
    }
}
