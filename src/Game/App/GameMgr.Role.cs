namespace Velmora.Game;

/// <summary>Occasions at which the account's publisher is told about the role.</summary>
public enum updateRoleDataType
{
    ROLE_CREATE, ROLE_LEVEL_UP, ROLE_ENTER_SERVER, ROLE_LOGIN, ROLE_ENTER_GAME, ROLE_PAY, ROLE_SELECT_SERVER, ROLE_EXIT, ROLE_GET_ORDER = 9, ROLE_FINISH_ORDER, ROLE_CHANGE_NAME,
}

partial class GameMgr
{
    [Awaits("the account SDK")] public void updateRoleInfo(updateRoleDataType dataType, string param) { }
    [Awaits("the account SDK")] public void updateAdData(string dataType, string expansion) { }
    [Awaits("the account SDK")] public void submitRoleLoginData(string session) { }
}
