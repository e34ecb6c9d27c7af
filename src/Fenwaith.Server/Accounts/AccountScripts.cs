using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Making accounts, signing in, and changing what an account is called and opened with.</summary>
internal static class AccountScripts
{
    public static void Map(ScriptMap scripts, Accounts accounts)
    {
        scripts.Answer(Scripts.IsExistNick, async call => await accounts.Find(call["nick"]) == null ? Answers.False : Answers.True);
        scripts.Answer(Scripts.CreateAccount, call => Create(call, accounts));
    }

    private static async Task<ScriptReply> Create(ScriptCall call, Accounts accounts)
    {
        var (nick, password) = (call["ni"], call["psw"]);
        var isMade = TextRules.IsNewNick(nick) && TextRules.IsPassword(password) && await accounts.Create(nick, password);
        return isMade ? Answers.True : Answers.False;
    }
}
