namespace Fenwaith.Content;

/// <summary>One thing in the light, which the player turns with his hand: a vehicle, or a cannon on its post.</summary>
public static class ShowroomScreen
{
    /// <summary>The parts that both pages share.</summary>
    private sealed record Looks(Motions Slide, Label Name, Label Tier, Node Congratulations, Offer Offer, Plate Progress);

    public static Node Vehicle() => Build("ShowroomPanel", static () => TankViewerControlleruUI.Instance?.GoBack(), out var looks).With(new TankViewerControlleruUI
    {
        Slide = looks.Slide, ItemName = looks.Name, TierLabel = looks.Tier, purchasedCongarts = looks.Congratulations, Offer = looks.Offer, TestFireProgress = looks.Progress,
    });

    public static Node Weapon() => Build("ShowroomWeaponPanel", static () => ShowRoomWeapon.Instance?.GoBack(), out var looks).With(new ShowRoomWeapon
    {
        Slide = looks.Slide, ItemName = looks.Name, TierLabel = looks.Tier, purchasedCongarts = looks.Congratulations, Offer = looks.Offer, TestFireProgress = looks.Progress,
    });

    private static Node Build(string name, Action back, out Looks looks)
    {
        var (item, tier, progress, hand) = (Frames.Text("", Theme.Huge, weight: FontWeight.Bold, hasShade: true), new Label(), new Plate(), new Button());
        item.Spacing = 4;
        var head = Dialogs.Head(Words.Showroom, back).SlidesFrom(Slides.Up, out var above);
        var share = Share("shfbsr").Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin).SlidesFrom(Slides.Up, out var aboveRight);
        var congratulations = Kit.Row(Kit.Text(Words.NowYours, Theme.Lead, Theme.Gold, FontWeight.SemiBold)).Pad(20, 0).High(44).With(Frames.Panel(22)); // the stand may shine behind it
        var below = Kit.Column(congratulations, Kit.Row(Parts.Tier(tier), Kit.Text(item)).Gap(20), Kit.Space(6), Kit.Row(TestFire(progress), Offers.Foot(out var offer).Wide(420)).Gap(16).Across(1))
            .Gap(8).Across(0).Pin(0.5f, 0, 0, 44).SlidesFrom(Slides.Down, out var under);
        var page = Pages.Sliding(name, out var slide, [above, aboveRight, under],
            new Node("Hand") { hand, new ShowRoomZoom { Area = hand } }.Fill(), head, share, below);
        looks = new(slide, item, tier, congratulations, offer, progress);
        return page;
    }

    /// <summary>Fires as long as it is held, and shows how far the cannon is loaded.</summary>
    private static Node TestFire(Plate progress)
    {
        var button = Buttons.Quiet(Words.TryIt, static () => { }, Signs.Scope, Buttons.MainHeight).On(Key.Space);
        var trigger = button.Get<Button>()!;
        (trigger.Pressed, trigger.Released) = (ShowroomPage.StartTestFire, ShowroomPage.StopTestFire);
        return button.Wide(260).And(Parts.Bar(progress, Theme.Action, 5).PinEdge(isTop: false, margin: 12)).Named("TestFire");
    }

    /// <param name="allowed">The server's switch for it.</param>
    internal static Node Share(string allowed)
    {
        PhotoShare share = null!;
        var button = Buttons.Quiet(Words.Share, () => share.OnClickShareFB(), Signs.Camera, Dialogs.HeadHeight);
        var notice = Parts.Chip(Words.Shared, Theme.Good, Signs.Check);
        notice.IsOn = button.IsOn = false;
        share = new() { Allowed = allowed, Button = button, Notice = notice };
        return Kit.Row(notice, button).Gap(14).With(share).Named("Share");
    }
}
