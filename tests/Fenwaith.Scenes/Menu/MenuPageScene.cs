using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The hangar with the whole menu, without a server.</summary>
public abstract class MenuPageScene : VisualScene
{
    protected virtual string Language => StaticIdentifiers.EN_TRANS;

    public override Node Build()
    {
        UserSettings.Instance.Translation = Language;
        return new("Menu") { Hangar.Build(), MainMenuScreen.Build() };
    }
}
