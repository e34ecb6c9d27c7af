namespace Fenwaith.Content;

/// <summary>The four places for boosters, and the page on which they are filled.</summary>
public static class BoosterScreen
{
    private static readonly (SlotId Slot, Sketch Sign)[] _slots =
        [(SlotId.slot01, Signs.Shell), (SlotId.slot02, Signs.Shield), (SlotId.slot03, Signs.Engine), (SlotId.slot04, Signs.Sensor)];

    /// <summary>For all screens that show boosters. Those of a kind share their sign.</summary>
    public static BoosterSpritesList Icons()
    {
        var icons = new Dictionary<string, Sketch> { ["Empty"] = Signs.Plus };
        foreach (var (kind, sign) in new[] { ("Ammo", Signs.Shell), ("Armor", Signs.Shield), ("Engine", Signs.Engine), ("ViewRange", Signs.Sensor) })
            for (var strength = 1; strength <= BoosterTexts.OfKind; strength++) icons[$"{kind}{strength:00}"] = sign;
        return new() { Sprites = icons };
    }

    /// <summary>In the main menu and on the page itself.</summary>
    public static Node Slots(out BoosterSlotuUI[] slots)
    {
        var all = new BoosterSlotuUI[_slots.Length];
        var column = Kit.Column().Across(-1).Named("Slots");
        for (var i = 0; i < all.Length; i++) column.Add(Slot(_slots[i].Slot, _slots[i].Sign, out all[i]));
        slots = all;
        return column;
    }

    private static Node Slot(SlotId id, Sketch sign, out BoosterSlotuUI slot)
    {
        BoosterSlotuUI made = null!;
        var (effect, icon, empty, mark) = (Frames.Text("", Theme.Tiny, weight: FontWeight.SemiBold), Parts.Sign(sign, 34, Theme.Action), Parts.Sign(Signs.Plus, 28, Theme.Faint), Parts.Chosen());
        made = slot = new() { slotId = id, BoosterText = effect, Icon = icon, EmptyMarker = empty, Mark = mark };
        return Kit.Column(icon, empty, Kit.Text(effect)).Gap(6).Across(0).Along(0).Size(80, 80).Press(() => made.OnClickSlot()).And(mark).With(made).Named(id.ToString());
    }

    public static Node Build()
    {
        BoosterSlotPaneluUI page = null!;
        var (kind, rating, name) = (Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold));
        var text = Frames.Text("", Theme.Body, Theme.Soft, side: -1).Wrapped();
        var entries = new BoosterUI[BoosterTexts.OfKind];
        var tiles = Kit.Row([.. Enumerable.Range(0, entries.Length).Select(i => Entry(() => page.OnClickBooster(i), out entries[i]))]).Gap(10).Named("Entries");
        var refill = Choices.Switch(isOn: false, isOn => page.OnClickAutoRefill(isOn));
        var look = refill.Get<SwitchLook>()!;
        var empty = Buttons.Quiet(Words.EmptySlot, () => page.OnClickEmptyBooster()).WhenSeen();

        var head = Dialogs.Head(Words.Boosters, static () => BoosterSlotPaneluUI.Instance?.GoBack()).SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().SlidesFrom(Slides.Up, out var aboveRight);
        var slots = Slots(out var places).Pin(0, 0.5f, Theme.ScreenMargin).SlidesFrom(Slides.Left, out var left);
        var panel = Dialogs.SidePanel(hasWallet: true,
            Kit.Row(Kit.Text(kind), Kit.Space(), Kit.Text(Words.YourRating, Theme.Small, Theme.Soft), Kit.Text(rating)).Gap(12), tiles, Kit.Space(4), Kit.Text(name), Kit.Text(text), Kit.Space(),
            Frames.Rule(),
            Kit.Row(Parts.Sign(Signs.Refill, 26, Theme.Soft), Kit.Column(Kit.Text(Words.RefillsItself), Kit.Lines(Words.RefillReason, Theme.Small, Theme.Soft)).Gap(3).Grow(), refill).Gap(16),
            Offers.Foot(out var offer), empty).SlidesFrom(Slides.Right, out var beside);
        var screen = Pages.Sliding("BoosterPanel", out var slide, [above, aboveRight, left, beside], thing: null, head, wallet, slots, panel);
        page = new()
        {
            Slide = slide, Slots = places, Entries = entries, KindLabel = kind, lblIsVR = rating, lblHeader = name, lblDescr = text, Offer = offer, EmptyButton = empty,
            ShowRefill = isOn => look.IsOn = isOn,
        };
        return screen.With(page);
    }

    private static Node Entry(Action clicked, out BoosterUI entry)
    {
        var (effect, padlock, mark) = (Frames.Text("", Theme.Small, weight: FontWeight.SemiBold), Parts.Sign(Signs.Lock, 18, Theme.Soft).Pin(1, 1, 7, 7), Parts.Chosen());
        var (icon, shine) = (new Sign(), Shine.Build(38));
        var tile = Kit.Column(new Node("Icon").Size(36, 36).And(shine, new Node("Sign") { icon }.Fill()), Kit.Text(effect)).Gap(9).Across(0).Along(0).Size(88, 104);
        return tile.Press(clicked).And(padlock, mark).With(entry = new()
        {
            BoosterText = effect, Icon = icon, OpenColor = Theme.Action, LockedColor = Theme.Faint, Lock = padlock, Mark = mark, BoosterEmitter = shine,
        }).Named("Entry");
    }
}
