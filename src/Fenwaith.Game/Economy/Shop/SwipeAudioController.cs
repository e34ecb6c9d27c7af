namespace Fenwaith.Game;

/// <summary>Says no when the player presses a tile whose vehicle he has.</summary>
public sealed class SwipeAudioController : Component
{
    public required ShopItemuUI Item { get; init; }
    public required Speaker NegativeAudio { get; init; }

    public void PlayAudio()
    {
        if (Item.state == ShopItemState.purchased) NegativeAudio.PlayOnce(NegativeAudio.Sound);
    }
}
