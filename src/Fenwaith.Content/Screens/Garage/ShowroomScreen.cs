namespace Fenwaith.Content;

/// <summary>The pages of the showroom, where players look at a single vehicle or cannon from all sides.</summary>
public static class ShowroomScreen
{
    public static Node Vehicle()
    {
        var page = Build("ShowroomPanel", static () => TankViewerControlleruUI.Instance, out var slide, out var view);
        return page.With(new TankViewerControlleruUI { Slide = slide, View = view });
    }

    public static Node BuildWeaponPage()
    {
        var page = Build("ShowroomWeaponPanel", static () => ShowRoomWeapon.Instance, out var slide, out var view);
        return page.With(new ShowRoomWeapon { Slide = slide, View = view });
    }

    private static Node Build(string name, Func<ShowroomPage?> page, out Animator slide, out ShowroomView view)
    {
        var head = Dialogs.Header(Words.Showroom, () => page()?.GoBack()).SlidesFrom(Slides.Up, out var above);

        var savedAs = Frames.Text("", Theme.Small, weight: FontWeight.SemiBold);
        var saved = Notice(IconSet.Check, Theme.Good, savedAs);
        saved.IsOn = false;
        var pictures = Kit.Row().Gap(14).PinCorner(1, 1).SlidesFrom(Slides.Up, out var aboveRight).And(
            saved,
            Buttons.Secondary(Words.TakePicture, () => page()?.OnClickScreenShot(), IconSet.Camera, Dialogs.HeaderHeight),
            Share("shfbsr"));

        var progress = new RoundBox();
        var nowYours = Frames.Text(Words.NowYours, Theme.Lead, Theme.Gold, weight: FontWeight.SemiBold);
        var canBeYours = Frames.Text(Words.CanBeYours, Theme.Lead, weight: FontWeight.SemiBold);
        var below = Kit.Column().Gap(8).CrossAlign(0).Pin(0.5f, 0, 0, 44);
        below.SlidesFrom(Slides.Down, out var under).And(
            Notice(IconSet.Star, Theme.Gold, nowYours).As(out var congratulations),
            Notice(IconSet.Check, Theme.Good, canBeYours).As(out var available),
            Kit.Row().Gap(20).And(
                Parts.Tier(out var tier),
                Kit.Text(out var item, Theme.Huge, weight: FontWeight.Bold, hasShade: true)),
            Kit.Space(6),
            Kit.Row(TestFire(progress), Offers.BuyPanel(out var offer).Width(480)).Gap(16).CrossAlign(1));
        item.Spacing = 4;
        available.IsOn = false;

        var hand = new Button();
        var thing = new Node("Hand") { hand, new ShowRoomZoom { Area = hand, Tap = () => page()?.OnClickToTank() } }.Fill();
        var fade = new Fade();
        view = new()
        {
            Page = fade,
            ItemName = item,
            Tier = tier,
            purchasedCongarts = congratulations,
            vehicleAviableLabel = available,
            Offer = offer,
            TestFireProgress = progress,
            ScreenSavedObject = saved,
            SavedAs = savedAs,
        };
        ReadOnlySpan<Animator> slides = [above, aboveRight, under];
        return Pages.Sliding(name, out slide, slides, thing, head, pictures, below).With(fade, view);
    }

    /// <summary>A notice on a dark panel, which makes it readable in front of any background.</summary>
    private static Node Notice(VectorIcon sign, Color color, Label text) =>
        Kit.Row(Parts.Icon(sign, 18, color), Kit.Text(text))
            .Gap(10).Pad(18, 0).Height(44).With(Frames.Panel(radius: 22)).Named("Notice");

    /// <summary>The button that fires the cannon while it is held down. It also shows the reload progress.</summary>
    private static Node TestFire(RoundBox progress)
    {
        var button = Buttons.Secondary(Words.TryCannon, static () => { }, IconSet.Scope, Buttons.MainHeight)
            .OnKey(Key.Space);
        var trigger = button.Get<Button>()!;
        trigger.Pressed = ShowroomPage.StartTestFire;
        trigger.Released = ShowroomPage.StopTestFire;
        trigger.Clicked = null;
        return button.Width(260).And(Parts.Bar(progress, Theme.Action, 5).PinEdge(isTop: false, margin: 12))
            .Named("TestFire");
    }

    /// <param name="allowed">The name of the server setting that allows players to share screenshots here.</param>
    internal static Node Share(string allowed)
    {
        PhotoShare share = null!;
        var button = Buttons.Secondary(Words.Share, () => share.OnClickShareFB(), IconSet.Camera, Dialogs.HeaderHeight);
        var notice = Parts.Chip(Words.Shared, Theme.Good, IconSet.Check);
        notice.IsOn = button.IsOn = false;
        share = new() { SettingName = allowed, Button = button, Notice = notice };
        return Kit.Row(notice, button).Gap(14).With(share).Named("Share");
    }
}
