using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Trellum.UI;

namespace Game.Map;

/// <summary>Asks, once, whose house this is. The name then stands on the board before the house, too.</summary>
public sealed class DIYHouseNameSetter : Component
{
    /// <summary>As the house's button on the map has it.</summary>
    [Setup] private string sceneName = "";
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private TextTemplate? boardText;
    /// <summary>Shown while nobody has written on the board.</summary>
    [Setup] private SceneObject? blankSign;
    [Setup] private InteractionList onConfirm = new();

    private string Key => DIYHouseButton.KeyOfPlayerName(sceneName);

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
