namespace Fenwaith.Content;

/// <summary>
/// Windows that open automatically in the menu: the selection of the announcer's voice, news, and messages from the developers.
/// </summary>
public static class StartWindows
{
    private const float PageWidth = 820;

    [Resource("DynaUI/Windows/WindowVoiceOverLngSel")]
    internal static Node Voice()
    {
        var window = new PanelSelectVoiceLanguageuUI();
        var voices = Voices.All.Select(voice => Buttons.Secondary(voice.Name, () => window.OnClickSelect(voice.Index)));
        return Dialogs.Message("WindowVoiceOverLngSel", window, IconSet.Chat, Theme.Action, Words.ChooseVoice,
            Dialogs.MessageText(Words.VoiceReason),
            Kit.Space(4),
            Kit.Column([.. voices]).Gap(10));
    }

    [Resource("DynaUI/Windows/WindowNews")]
    internal static Node News()
    {
        PanelNewsDynauUI news = null!;
        var pages = new Node("Pages", size: new(PageWidth - 80, 420)) { new Clip() }.Size(PageWidth - 80, 420).And(
            Page(Tanks.Seth, Words.NewsHangar, Words.NewsHangarText, out var first, isFirst: true),
            Page(Tanks.Draco, Words.NewsMaps, Words.NewsMapsText, out var second, isFirst: false));
        Animator[] slides = [first, second];
        Node[] marks = [.. slides.Select(static _ => BuildDot(Theme.Action))];
        Node[] dots = [.. marks.Select(static mark => BuildDot(Color.White.Fade(0.3f)).And(mark.Fill()))];
        var left = Buttons.Small("Previous", IconSet.Left, () => news.RotateRight(), size: 70);
        var right = Buttons.Small("Next", IconSet.Right, () => news.RotateLeft(), size: 70);
        var ok = Buttons.MainAnswer(Words.Ok, () => news.OnClickOkButton()).Width(300);
        news = new()
        {
            Pages = slides,
            FullDots = marks,
            ButtonLeft = left,
            ButtonRight = right,
            ButtonOk = ok,
        };
        var frame = Dialogs.Plain(PageWidth,
            pages,
            Kit.Row(dots).Gap(14).Align(0),
            Kit.Row(ok).Align(0).Height(Buttons.AnswerHeight));
        frame.Gap(18).CrossAlign(0).Pad(40, 30);
        var row = Kit.Row(Kit.Middle(70, left), frame, Kit.Middle(70, right)).Gap(26).Named("News");
        return Dialogs.Modal("WindowNews", news, row).And(Dialogs.CloseOnEscape(() => news.OnClickOkButton()));
    }

    private static Node BuildDot(Color color) => new Node("Dot") { new RoundBox { Radius = 6, Color = color } }.Size(12, 12);

    private static Node Page(Tank tank, Phrase title, Phrase text, out Animator slide, bool isFirst)
    {
        var page = Kit.Column().Gap(14).CrossAlign(0).Align(0).Fill().And(
            Parts.VehiclePicture(tank, 380),
            Kit.Text(title, Theme.Head, weight: FontWeight.Bold),
            Kit.Lines(text, Theme.Body, Theme.Soft, side: 0).Width(620));
        page.SlidesFrom(new(PageWidth, 0), out slide, isIn: isFirst);
        slide.Add("State", 2, Slides.Out(new(-PageWidth, 0)));
        return page;
    }

    [Resource("DynaUI/Windows/WindowBackendMessage")]
    internal static Node DeveloperMessage()
    {
        WindowBackendMessageuUI window = null!;
        var text = Frames.Text("", Theme.Body, Theme.Soft).Wrapped();
        var more = Buttons.Answer(Words.ReadMore, () => window.OnClickMoreButton());
        window = new() { InfoLabel = text, MoreButton = more };
        var message = Dialogs.Message("WindowBackendMessage", window, IconSet.Mail, Theme.Action, Words.DeveloperMessage,
            Kit.Text(text),
            Kit.Space(4),
            Dialogs.Answers(more, Buttons.MainAnswer(Words.Ok, window.OnClickCloseButton)));
        return message.And(Dialogs.CloseOnEscape(window.OnClickCloseButton));
    }
}
