namespace Game;

/// <summary>Stands on the board's canvas and makes its picture known. The canvas moves with the board's camera.</summary>
public class DynamicFieldLoadHelper : Component
{
    [Required]
    public Canvas ourCanvas;

    [Required]
    public Image fieldBackgroundImage;

    protected override void OnStarted()
    {
        ourCanvas.Camera = GameCamera.cam;
        FieldAssistant.main.backgroundImage = fieldBackgroundImage;
    }
}
