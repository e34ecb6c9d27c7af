namespace Fenwaith.Game;

/// <summary>The page that compares the stats of the selected vehicle with those of another one.</summary>
public sealed class VehicleInfoDynauUI : HangarPage
{
    public static VehicleInfoDynauUI? Instance => Registry<VehicleInfoDynauUI>.Newest;

    public required ComparedVehicle Selected { get; init; }
    public required ComparedVehicle Compared { get; init; }
    public required IReadOnlyList<ComparedStat> Stats { get; init; }

    /// <summary>One marker for each vehicle. Only the marker of the compared vehicle is shown.</summary>
    public required IReadOnlyDictionary<int, Node> Marks { get; init; }

    private int _comparedId = TankManager.AlwaysUnlockedTankId;

    protected override void OnOpened()
    {
        AudioController.Instance?.PlayCompareVehicle();
        // Comparing a vehicle with itself is useless. Players compare vehicles to choose their next one, so this shows the first vehicle
        // that they don't own.
        if (_comparedId != UserSettings.Instance.SelectedTankId) return;
        var others = Tanks.ForPlayers.Select(static tank => tank.GetTankID()).Where(tankId => tankId != _comparedId);
        _comparedId = others.OrderBy(TankUpgrades.IsTankPurchased).First();
    }

    protected override void Show()
    {
        var selectedId = UserSettings.Instance.SelectedTankId;
        Selected.Setup(selectedId);
        Compared.Setup(_comparedId);
        var (own, other) = (VehicleSummary.Of(selectedId), VehicleSummary.Of(_comparedId));
        for (var i = 0; i < Stats.Count; i++) Stats[i].Show(own[i], other[i]);
        foreach (var (tankId, mark) in Marks) mark.IsOn = tankId == _comparedId;
    }

    public void Compare(int tankId)
    {
        _comparedId = tankId;
        Refresh();
    }
}

/// <summary>One of the two vehicles that are being compared.</summary>
public sealed class ComparedVehicle : Component
{
    public required Label TankName { get; init; }
    public required TierView Tier { get; init; }
    public required Label VR { get; init; }
    public required BackgroundLoader Picture { get; init; }

    /// <summary>The light effect behind the vehicle's image.</summary>
    public required Node Shine { get; init; }

    private int _tankId;

    public void Setup(int tankId)
    {
        var tank = TankManager.Instance.GetTank(tankId);
        TankName.Text = tank.Name;
        Tier.Show(tank.Tier);
        VR.Text = UpgradeRating.ToUiNumber(VehicleSummary.GetRating(tankId));
        Picture.Path = tank.PicturePath;
        if (tankId == _tankId) return;
        _tankId = tankId;
        Shine.IsOn = false; // restarts the effect
        Shine.IsOn = true;
    }
}

/// <summary>A bar that fills a fraction of its row and leaves the rest empty.</summary>
public sealed class GrowingBar
{
    public Node Value { get; } = new("Value", size: new(0.01f, 9));
    public Node Empty { get; } = new("Empty", size: new(0.01f, 9));

    public void Show(float share, Color color)
    {
        Value.Area.Grow = share;
        Empty.Area.Grow = 1 - share;
        Value.Get<RoundBox>()!.Color = color;
    }
}

/// <summary>Compares one stat of two vehicles, with bars that grow outwards from the centre. The better value is highlighted.</summary>
public sealed class ComparedStat : Component
{
    public required Label Own { get; init; }
    public required Label Other { get; init; }
    public required GrowingBar OwnBar { get; init; }
    public required GrowingBar OtherBar { get; init; }
    public required Color DefaultColor { get; init; }
    public required Color BetterColor { get; init; }

    public void Show((string Text, float Share) own, (string Text, float Share) other)
    {
        (Own.Text, Other.Text) = (own.Text, other.Text);
        Own.Color = own.Share > other.Share ? BetterColor : DefaultColor;
        Other.Color = other.Share > own.Share ? BetterColor : DefaultColor;
        OwnBar.Show(own.Share, Own.Color);
        OtherBar.Show(other.Share, Other.Color);
    }
}
