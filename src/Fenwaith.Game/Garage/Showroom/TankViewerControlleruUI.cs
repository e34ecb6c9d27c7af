namespace Fenwaith.Game;

/// <summary>A vehicle from all sides.</summary>
public sealed class TankViewerControlleruUI : ShowroomPage
{
    public static TankViewerControlleruUI? Instance => Known<TankViewerControlleruUI>.One;

    private int tankIdInShowRoom;

    public void ShowTank(int tankId)
    {
        tankIdInShowRoom = tankId;
        Present();
    }

    /// <summary>Shows a vehicle that the player has just bought.</summary>
    public void Celebrate(int tankId)
    {
        PlayAplaus();
        ShowTank(tankId);
    }

    protected override void Came() => GarageManager.Instance?.SelectTankInShowRoom(tankIdInShowRoom);

    /// <summary>To the garage, before this vehicle.</summary>
    public override void GoBack() => PanelSelectorInfouUI.Instance?.ShowAt(tankIdInShowRoom);

    protected override void Show()
    {
        base.Show();
        var tank = TankManager.Instance.GetTank(tankIdInShowRoom);
        View.ShowName(tank.Name, tank.Tier);
        GarageShop.PresentTank(tankIdInShowRoom, View.Offer, OnClickSelectLabel, OnClickBuy);
    }

    protected override bool IsOwned => TankUpgrades.IsTankPurchased(tankIdInShowRoom);

    public override void OnClickSelectLabel()
    {
        UserSettings.Instance.SelectedTankId = tankIdInShowRoom;
        HidePanel();
    }

    public void OnClickBuy()
    {
        if (GarageShop.TryBuyTank(tankIdInShowRoom)) PlayAplaus();
        Refresh();
    }
}
