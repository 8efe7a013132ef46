using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Trellum.UI;

namespace Game.Map;

/// <summary>Asks once for the name of a house's owner, and shows it on the board in front of the house.</summary>
public sealed class DIYHouseNameSetter : Component
{
    [Setup] private string sceneName = ""; // the name that the house's DIYHouseButton uses
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private TextTemplate? boardText;
    [Setup] private SceneObject? blankSign; // shown on the board while there is no name
    [Setup] private InteractionList onConfirm = new();

    private string Key => DIYHouseButton.GetPlayerNameKey(sceneName);

    protected override void OnCreated() => ShowName();

    [Operation]
    public void SetName()
    {
        if (Settings.GetText(Key) == "") enterNamePanel.Show(OnConfirmed, []);
        else onConfirm.InvokeAll();
    }

    private void OnConfirmed(string name)
    {
        Settings.SetText(Key, name);
        Settings.Flush();
        ShowName();
        onConfirm.InvokeAll();
    }

    private void ShowName()
    {
        var name = Settings.GetText(Key);
        blankSign?.Active = name == "";
        if (name != "") boardText?.Reset().Replace("{name}", name);
    }
}
