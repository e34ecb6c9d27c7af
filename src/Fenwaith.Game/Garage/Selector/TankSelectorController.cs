namespace Fenwaith.Game;

/// <summary>The way to another vehicle begins here: four garages to choose from.</summary>
public sealed partial class TankSelectorController : HangarPage
{
    public static TankSelectorController? Instance => Known<TankSelectorController>.One;

    /// <summary>On the garage in which the chosen vehicle stands.</summary>
    public required IReadOnlyDictionary<GarageEnum, Node> Marks { get; init; }

    /// <summary>Off for the way back from a garage: the player has heard it.</summary>
    public bool CanPlayAudio { get; set; } = true;

    protected override void Came()
    {
        if (CanPlayAudio)
        {
            AudioController.Instance?.PlaySelectVehicle();
            CameraMovementPaths.Instance?.GoToActual(UserSettings.Instance.SelectedTankId); // his garage opens before it
        }
        CanPlayAudio = true;
        Begin(PrepareVehicles());
    }

    /// <summary>
    /// Whichever garage the player chooses, its vehicles are there before he is.
    /// One after the other, since the page is drawn meanwhile.
    /// </summary>
    private static IEnumerator<Wait> PrepareVehicles()
    {
        foreach (var tank in Tanks.All)
            while (!Library.IsPrepared(tank.TemplateIconPath)) yield return Wait.Frames(1);
    }

    protected override void Show()
    {
        var chosen = CameraMovementPaths.Instance?.GarageOf(UserSettings.Instance.SelectedTankId);
        foreach (var (garage, mark) in Marks) mark.IsOn = garage == chosen;
    }

    public static void OnClickGarage(GarageEnum garage)
    {
        if (CameraMovementPaths.Instance?.Activate(garage) == true) PanelSelectorInfouUI.Instance?.ShowPanel();
    }

    /// <summary>The vehicle that will be seen first is there a little earlier.</summary>
    public static void OnDownButton(GarageEnum garage)
    {
        if (CameraMovementPaths.Instance?.Find(garage) is not { } row) return;
        Library.Prepare(TankManager.Instance.ResolveTankIconResourcePathById(row.TankID));
    }
}
