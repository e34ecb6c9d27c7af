namespace Fenwaith.Game;

/// <summary>The page on which the player opens one of the four garages to select another vehicle.</summary>
public sealed partial class TankSelectorController : HangarPage
{
    public static TankSelectorController? Instance => Registry<TankSelectorController>.NewestComponent;

    public required CameraMovementPaths Garages { get; init; }
    public required UserSettings Profile { get; init; }

    /// <summary>One marker for each garage. Only the marker of the garage with the selected vehicle is shown.</summary>
    public required IReadOnlyDictionary<GarageEnum, Node> GarageMarkers { get; init; }

    /// <summary>
    /// Whether the announcer speaks when the page opens. This is false if the player returns from a garage and has already heard the
    /// announcement.
    /// </summary>
    public bool CanPlayAudio { get; set; } = true;

    /// <summary>Opens the page again after the player has viewed a garage, without another announcement.</summary>
    public void Reopen()
    {
        CanPlayAudio = false;
        Open();
    }

    protected override void OnOpened()
    {
        if (CanPlayAudio)
        {
            AudioController.Instance?.Play(Announcement.SelectVehicle);
            Garages.GoToActual(Profile.SelectedTankId); // puts the selected vehicle in front
        }
        CanPlayAudio = true;
        Begin(PrepareVehicles());
    }

    /// <summary>
    /// Prepares the vehicles of all garages, so that they are ready when the player opens a garage. They are prepared one after another, to
    /// keep the page responsive.
    /// </summary>
    private static IEnumerator<Wait> PrepareVehicles()
    {
        foreach (var vehicle in Tanks.All)
            while (!Library.IsPrepared(vehicle.TemplateIconPath)) yield return Wait.ForFrames(1);
    }

    protected override void ShowValues()
    {
        var selectedGarage = Garages.GetGarage(Profile.SelectedTankId);
        foreach (var (garage, marker) in GarageMarkers) marker.IsOn = garage == selectedGarage;
    }

    public void OnClickGarage(GarageEnum garage)
    {
        if (Garages.Activate(garage)) PanelSelectorInfouUI.Instance?.Open();
    }

    /// <summary>Starts to prepare a garage's front vehicle as soon as the garage's button is pressed, before the click ends.</summary>
    public void OnDownButton(GarageEnum garage)
    {
        if (Garages.Find(garage) is not { } vehicleRow) return;
        Library.Prepare(Tanks.GetIconPath(vehicleRow.TankID));
    }
}
