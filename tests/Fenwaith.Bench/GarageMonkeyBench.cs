using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Clicks and types at random in the garage, with little money, and checks that every purchase costs exactly its price.</summary>
public sealed class GarageMonkeyBench : MonkeyBench
{
    private const int FramesPerPage = 90, FramesPerPayment = 30 * 20, CoinsPerPayment = 3_000, GoldPerPayment = 3;

    private static readonly int[] _vehicleIds = [.. Tanks.PlayableTanks.Select(static tank => tank.GetTankID())];

    private static readonly Action<Random>[] _openPageActions =
    [
        static _ => TankSelectorController.Instance!.Open(),
        static random => PanelSelectorInfouUI.Instance!.ShowInGarage(_vehicleIds[random.Next(_vehicleIds.Length)]),
        static random => TankViewerControlleruUI.Instance!.ShowTank(_vehicleIds[random.Next(_vehicleIds.Length)]),
        static random => UpgradeuUI.Instance!.Open(PossessionsSnapshot.UpgradeKinds[random.Next(PossessionsSnapshot.UpgradeKinds.Length)]),
        static random => UpgradeuUI.Instance!.Open(PossessionsSnapshot.UpgradeKinds[random.Next(PossessionsSnapshot.UpgradeKinds.Length)]),
        static random => BoosterSlotPaneluUI.Instance!.Open((SlotId)random.Next(1, 5)),
        static _ => VehicleInfoDynauUI.Instance!.Open(),
    ];

    private readonly List<string> _priceErrors = [];
    private PossessionsSnapshot _lastSnapshot = null!;
    private int _purchaseCount;

    public override void Run(Report report)
    {
        base.Run(report);
        report.Add("purchases", _purchaseCount, "things");
        report.Add("unpaid", _priceErrors.Count, "times");
        foreach (var error in _priceErrors.Take(8)) Console.Error.WriteLine(error);
    }

    protected override void OnMenuOpened()
    {
        UserSettings.Instance.HelpHand = 0; // switches off the tutorial's pointing hand, because following it earns coins
        TapPointerController.Instance!.ShowNextStep();
        _lastSnapshot = new();
    }

    protected override void BeforeFrame(int frame, Random random)
    {
        if (Scenes.Name != AppConstant.SceneMainMenu || MenuManager.Instance == null) return;
        if (!_lastSnapshot.IsProfileUnchanged)
        {
            var snapshot = new PossessionsSnapshot();
            _purchaseCount += snapshot.CheckPayments(_lastSnapshot, _priceErrors);
            _lastSnapshot = snapshot;
        }
        if (frame % FramesPerPayment == 0)
        {
            UserManager.Instance.Wallet.AddCoins(CoinsPerPayment);
            UserManager.Instance.Wallet.AddGold(GoldPerPayment);
            Clock.Local += TimeSpan.FromMinutes(random.Next(30));
            _lastSnapshot = new();
        }
        if (frame % FramesPerPage == 0) _openPageActions[random.Next(_openPageActions.Length)](random);
    }
}
