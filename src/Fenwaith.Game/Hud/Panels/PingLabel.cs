namespace Fenwaith.Game;

/// <summary>Shows the round-trip time to the server.</summary>
public sealed class PingLabel : Component
{
    private const int Good = 80, Bad = 150;

    private int? _shownPing;

    public required Label Label { get; init; }
    public required Color GoodColor { get; init; }
    public required Color MediumColor { get; init; }
    public required Color BadColor { get; init; }

    public override void OnStarted() => Begin(Show());

    private IEnumerator<Wait> Show()
    {
        while (true)
        {
            var milliseconds = GameNetwork.GetNetworkPing();
            if (milliseconds != _shownPing)
            {
                _shownPing = milliseconds;
                Label.Text = milliseconds == 0 ? "" : UiText.Milliseconds.Format(milliseconds);
                Label.Color = milliseconds switch
                {
                    <= Good => GoodColor,
                    < Bad => MediumColor,
                    _ => BadColor,
                };
            }
            yield return Wait.ForSeconds(1);
        }
    }
}
