namespace Fenwaith.Content;

/// <summary>Windows that come by themselves: the question for a voice, news, and a word from the makers.</summary>
public static class StartWindows
{
    private const float PageWidth = 820;

    [Resource("DynaUI/Windows/WindowVoiceOverLngSel")]
    internal static Node Voice()
    {
        var window = new PanelSelectVoiceLanguageuUI();
        return Dialogs.Message("WindowVoiceOverLngSel", window, Signs.Chat, Theme.Action, Words.WhoSpeaks, Dialogs.Says(Words.VoiceReason), Kit.Space(4),
            Kit.Column([.. Voices.All.Select(voice => Buttons.Quiet(voice.Name, () => window.OnClickSelect(voice.Place)))]).Gap(10));
    }

    [Resource("DynaUI/Windows/WindowNews")]
    internal static Node News()
    {
        Motions[] slides = new Motions[2];
        var pages = new Node("Pages", size: new(PageWidth - 80, 420)) { new Clip() }.Size(PageWidth - 80, 420).And(
            Page(Tanks.Seth, Words.NewsHangar, Words.NewsHangarText, out slides[0], isFirst: true),
            Page(Tanks.Draco, Words.NewsMaps, Words.NewsMapsText, out slides[1], isFirst: false));
        PanelNewsDynauUI news = null!;
        var (left, right) = (Buttons.Small("Previous", Signs.Left, () => news.RotateRight(), size: 70), Buttons.Small("Next", Signs.Right, () => news.RotateLeft(), size: 70));
        var ok = Buttons.Main(Words.Ok, () => news.OnClickOkButton(), height: Buttons.AnswerHeight).Wide(300);
        Node[] dots = [.. slides.Select(static _ => Dot(Theme.Action))];
        news = new() { Pages = slides, FullDots = dots, ButtonLeft = left, ButtonRight = right, ButtonOk = ok };
        var frame = Kit.Column(
            pages, Kit.Row([.. dots.Select(static dot => Dot(Color.White.Fade(0.3f)).And(dot.Fill()))]).Gap(14).Along(0), Kit.Row(ok).Along(0).High(Buttons.AnswerHeight))
            .Gap(18).Across(0).Pad(40, 30).Wide(PageWidth).With(Frames.Window()).Named("Frame");
        return Dialogs.Over("WindowNews", news, Kit.Row(Kit.Middle(70, left), frame, Kit.Middle(70, right)).Gap(26).Named("News")).And(Dialogs.Escape(() => news.OnClickOkButton()));
    }

    private static Node Dot(Color color) => new Node("Dot") { new Plate { Radius = 6, Color = color } }.Size(12, 12);

    private static Node Page(Tank tank, Phrase title, Phrase text, out Motions slide, bool isFirst)
    {
        var page = Kit.Column(Parts.VehiclePicture(tank, 380), Kit.Text(title, Theme.Head, weight: FontWeight.Bold), Kit.Lines(text, Theme.Body, Theme.Soft, side: 0).Wide(620))
            .Gap(14).Across(0).Along(0).Fill().SlidesFrom(new(PageWidth, 0), out slide, isIn: isFirst);
        slide.Add("State", 2, Slides.Out(new(-PageWidth, 0)));
        return page;
    }

    [Resource("DynaUI/Windows/WindowBackendMessage")]
    internal static Node FromMakers()
    {
        var text = Frames.Text("", Theme.Body, Theme.Soft).Wrapped();
        WindowBackendMessageuUI window = null!;
        var more = Buttons.Quiet(Words.ReadMore, () => window.OnClickMoreButton(), height: Buttons.AnswerHeight);
        window = new() { InfoLabel = text, More = more };
        return Dialogs.Message("WindowBackendMessage", window, Signs.Mail, Theme.Action, Words.WordFromMakers, Kit.Text(text), Kit.Space(4),
            Dialogs.Answers(more, Buttons.Main(Words.Ok, window.OnClickCloseButton, height: Buttons.AnswerHeight))).And(Dialogs.Escape(window.OnClickCloseButton));
    }
}
